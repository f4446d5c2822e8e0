// A real Socket.IO client for the world's chat: "node client.js ADDRESS". The first line of its input is the cookie, each further
// one an event to send, as a JSON list. It prints what happens in the same form.
import { createInterface } from "node:readline";
import { io } from "socket.io-client";

const print = (...values) => console.log(JSON.stringify(values));
let socket;
for await (const line of createInterface({ input: process.stdin })) {
    if (socket) {
        socket.emit(...JSON.parse(line));
        continue;
    }
    socket = io(process.argv[2], { transports: ["websocket"], auth: { cookie: line }, reconnectionDelay: 20 });
    socket.onAny(print);
    socket.on("connect", () => print("connect"));
    socket.on("connect_error", error => print("connect_error", error.message));
    socket.on("disconnect", reason => print("disconnect", reason));
}
process.exit();
