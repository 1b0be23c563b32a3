export function run(command: string, args: string[], options?: object): void
export function runTool(tool: string, args: string[], env?: Record<string, string | undefined>): void
export function installPackages(): void
export function findBrowser(): string | undefined
export function installBrowser(): string
