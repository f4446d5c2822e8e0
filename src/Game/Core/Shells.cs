namespace Orvo.Game;

// What the title asks of the service and what is still to be built. Whoever builds it takes it out here.
public sealed partial class ServiceSupervisor
{
    public bool NeedTerms() => false;

    public string GetTermsURL(int index) => "";
}
