import { once } from 'node:events';
import { createServer } from 'node:net';
import { type Browser, type ConnectOverCDPTransport, chromium } from 'playwright-core';
import { WebSocket } from 'ws';
import { chromiumArguments, findChromium } from '../scripts/chromium';

const WITHOUT_COPIES = { maxTotalBufferSize: 0, maxResourceBufferSize: 0 };

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as { port: number };
  server.close();
  return port;
}

/**
 * By default the browser copies every response body for the driver, which holds up the page. The driver has
 * no option to turn that off, so its commands pass through a transport that does.
 */
export async function launchBrowser(): Promise<Browser> {
  const port = await freePort();
  const launched = await chromium.launch({
    executablePath: findChromium() ?? undefined,
    args: [...chromiumArguments, `--remote-debugging-port=${port}`],
  });
  const version = await fetch(`http://127.0.0.1:${port}/json/version`);
  const socket = new WebSocket((await version.json()).webSocketDebuggerUrl);
  await once(socket, 'open');

  const transport: ConnectOverCDPTransport = {
    send(command: { method?: string }) {
      const isRecording = command.method === 'Network.enable';
      socket.send(JSON.stringify(isRecording ? { ...command, params: WITHOUT_COPIES } : command));
    },
    close: () => void launched.close(),
  };
  socket.on('message', (message) => transport.onmessage?.(JSON.parse(String(message))));
  socket.on('close', () => transport.onclose?.());
  return chromium.connectOverCDP(transport);
}
