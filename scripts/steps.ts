import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Runs one of the project's tools, and resolves to its exit code. */
export function runTool(
  name: string,
  args: string[],
  environment: Record<string, string> = {},
): Promise<number> {
  return new Promise((resolve) => {
    const child = spawn('npx', ['--no-install', name, ...args], {
      cwd: root,
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: { ...process.env, ...environment },
    });
    child.on('close', (code) => resolve(code ?? 1));
  });
}

/** The same for a step that must succeed. */
export async function requireTool(...call: Parameters<typeof runTool>): Promise<void> {
  const code = await runTool(...call);
  if (code !== 0) process.exit(code);
}
