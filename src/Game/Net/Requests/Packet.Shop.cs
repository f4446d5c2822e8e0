/*
 * Buys products with gems, through an app store, or as the reward for a watched video. A store
 * purchase takes two requests in a fixed order: a Tx request gets a transaction number from the
 * game server, the store is then asked, and a Buy request sends its receipt for that transaction.
 * Google, iOS and One Store each have such a pair, which must not be mixed. The Buy requests share
 * ReqReceipt, which decides whether a failure is shown.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static class Shop
    {
        [Route("shop/buy_cashprod.orvo")]
        public sealed class ReqBuyProduct : PacketReqWeb<AnsBuyProduct>
        {
            public uint IDX;
            public long CASH;

            /// <summary>Whether the product costs resources, and the gems pay for those that are lacking.</summary>
            public bool EXCHANGE;

            public static void Send(uint id, int cashCount, bool exchange, Action<AnsBuyProduct>? onResult) =>
                new ReqBuyProduct { IDX = id, CASH = cashCount, EXCHANGE = exchange }.Post(onResult);
        }

        /// <summary>
        /// Left unsealed because AnsPurchaseBuy inherits it unchanged. A field added here therefore
        /// belongs to the answers of both gem purchases and store purchases.
        /// </summary>
        public class AnsBuyProduct : PacketAnsWeb
        {
            public Money bill, money;
            public long barrier_end;
            public ProductCoolTimeInfo cooltime;
            /// <summary>
            /// Read under PK.ps and not under the name of the field, so the field can be renamed
            /// without touching the protocol.
            /// </summary>
            [Key(PK.ps)] public Net.Struct.Materia[] materia;
            public Randombox[] rboxes;
            public SeasonPassInfo season_pass;
            [Key(PK.equipments)] public Equipment[] equipments;
            public BuffInfo[] buffs;
            public int zephCoin;
        }

        /// <summary>Opens a transaction on the game server, before the store is asked.</summary>
        [Route("purchase/google/tx.orvo")]
        public class ReqPurchaseGoogleTx : PacketReqWeb<AnsPurchaseTx>
        {
            /// <summary>
            /// The id of the product. The later receipt request does not repeat it and names the
            /// transaction instead.
            /// </summary>
            public uint IDX;

            public static void Send(uint id, Action<AnsPurchaseTx>? onResult) =>
                new ReqPurchaseGoogleTx { IDX = id }.Post(onResult);
        }

        /// <summary>
        /// Differs from the Google request only in its route; the field and the answer are
        /// inherited.
        /// </summary>
        [Route("purchase/ios/tx.orvo")]
        public sealed class ReqPurchaseIosTx : ReqPurchaseGoogleTx
        {
            /// <summary>
            /// Hides the inherited Send, which would create a Google request and so open the
            /// transaction at the wrong route.
            /// </summary>
            public static new void Send(uint id, Action<AnsPurchaseTx>? onResult) =>
                new ReqPurchaseIosTx { IDX = id }.Post(onResult);
        }

        [Route("purchase/one/tx.orvo")]
        public sealed class ReqPurchaseOneStoreTx : ReqPurchaseGoogleTx
        {
            /// <summary>
            /// Creates its own type for the same reason as the iOS request: the route belongs to
            /// the class of the object.
            /// </summary>
            public static new void Send(uint id, Action<AnsPurchaseTx>? onResult) =>
                new ReqPurchaseOneStoreTx { IDX = id }.Post(onResult);
        }

        public sealed class AnsPurchaseTx : PacketAnsWeb
        {
            public long purchase_tx_idx;
        }

        /// <summary>Sends a store's receipt for a transaction; the answer grants the product.</summary>
        public abstract class ReqReceipt : PacketReqWeb<AnsPurchaseBuy>
        {
            /// <summary>
            /// The transaction, not the product, although the Send methods of the receipts call
            /// their parameter id. Passing a product id would compile as well.
            /// </summary>
            public uint TX;

            /// <summary>
            /// Whether an earlier run left this purchase unfinished; a failure is then not shown to the player.
            /// </summary>
            public bool isRecovered { get; init; }

            /// <summary>
            /// Inverts the flag: a recovered purchase has isRecovered true and so passes
            /// tellsOfFailure false. Since the property can be set only during initialization, each
            /// Send must do it in its initializer.
            /// </summary>
            private protected override AnsPurchaseBuy Parse(JSONNode node) =>
                PacketAnsWeb.Parse<AnsPurchaseBuy>(node, tellsOfFailure: !isRecovered);
        }

        [Route("purchase/google/buy.orvo")]
        public sealed class ReqPurchaseGoogleBuy : ReqReceipt
        {
            /// <summary>
            /// Here the purchase data goes with its signature, so both must come from the same
            /// purchase and be passed on unchanged.
            /// </summary>
            public string PURCHASE, SIGNATURE, LCPRICE, CCODE;

            public static void Send(
                uint id, string purchaseData, string dataSignature, string price, string isoCurrencyCode,
                bool recoverUnfinishedBuy, Action<AnsPurchaseBuy>? onResult) =>
                new ReqPurchaseGoogleBuy
                {
                    TX = id, PURCHASE = purchaseData, SIGNATURE = dataSignature, LCPRICE = price, CCODE = isoCurrencyCode,
                    isRecovered = recoverUnfinishedBuy,
                }.Post(onResult);
        }

        /// <summary>
        /// Has no signature field; the purchase data is accompanied by the transaction id in TID.
        /// </summary>
        [Route("purchase/ios/buy.orvo")]
        public sealed class ReqPurchaseIosBuy : ReqReceipt
        {
            public string PURCHASE, LCPRICE, CCODE, TID;

            public static void Send(
                uint id, string purchaseData, string price, string iosCurrencyCode, string tId, bool recoverUnfinishedBuy,
                Action<AnsPurchaseBuy>? onResult) =>
                new ReqPurchaseIosBuy
                {
                    TX = id, PURCHASE = purchaseData, LCPRICE = price, CCODE = iosCurrencyCode, TID = tId,
                    isRecovered = recoverUnfinishedBuy,
                }.Post(onResult);
        }

        /// <summary>
        /// Identifies the purchase by TID alone, without purchase data, price or currency.
        /// </summary>
        [Route("purchase/one/buy.orvo")]
        public sealed class ReqPurchaseOneStoreBuy : ReqReceipt
        {
            public string TID;

            public static void Send(uint id, string purchaseId, bool recoverUnfinishedBuy, Action<AnsPurchaseBuy>? onResult) =>
                new ReqPurchaseOneStoreBuy { TX = id, TID = purchaseId, isRecovered = recoverUnfinishedBuy }.Post(onResult);
        }

        public sealed class AnsPurchaseBuy : AnsBuyProduct;
    }

    public static class Advertising
    {
        /// <summary>Claims the reward of a video that was watched.</summary>
        [Route("acc/ad_reward.orvo")]
        public sealed class ReqRewards : PacketReqWeb<AnsRewards>
        {
            /// <summary>
            /// The field has the same name as its enum type. C# resolves this by context: in Send
            /// the parameter's type is the enum, and the name in the initializer is this field.
            /// </summary>
            public AD_TYPE AD_TYPE;

            public static void Send(AD_TYPE type, Action<AnsRewards>? onResult) =>
                new ReqRewards { AD_TYPE = type }.Post(onResult);
        }

        /// <summary>
        /// Separate from AnsBuyProduct, with a single rbox where that class has an array, so the
        /// two answers need different handling.
        /// </summary>
        public sealed class AnsRewards : PacketAnsWeb
        {
            public Money bill, money;
            public Randombox rbox;
            public AdInfo ads;
        }
    }
}
