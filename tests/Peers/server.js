// A real Socket.IO server for the game's client, on the port that it is given or any free one. It prints its port, then the
// name of each event that it hears.
import { createServer } from "node:http";
import { Server } from "socket.io";

const web = createServer();
const io = new Server(web, { transports: ["websocket"] });
let stumbles = 0;
io.use((socket, next) => stumbles-- > 0 ? socket.conn.transport.socket.terminate() : next());
io.use((socket, next) => next(socket.handshake.auth.cookie === "right" ? undefined : new Error("wrong cookie")));
io.on("connection", socket => {
    socket.onAny(name => console.log(name));
    socket.on("disconnect", () => console.log("disconnect"));
    socket.on("echo", (...args) => socket.emit("echo", ...args));
    socket.on("cut", () => socket.conn.transport.socket.terminate());
    socket.on("stumble", () => {
        stumbles = 2;
        socket.conn.transport.socket.terminate();
    });
    socket.on("dismiss", () => socket.disconnect());
    socket.on("nonsense", () => {
        socket.emit("huge", "x".repeat(500_000));
        socket.emit("bytes", Buffer.from([1, 2, 3]));
        for (const packet of ["2[no JSON", "2{}", "2[]", "2[7]", "9", ""])
            socket.conn.write(packet);
        socket.emit("nonsense");
    });
});
web.listen(Number(process.argv[2] ?? 0), "127.0.0.1", () => console.log(web.address().port));
process.stdin.on("end", () => process.exit()).resume();
