export const root: string
export function run(command: string, args: string[], options?: object): void
export function bin(name: string, args: string[], options?: object): void
export function ensurePackages(): void
export function findHeadlessShell(): string | undefined
export function findBrowser(): string | undefined
export function ensureBrowser(): string
export const buildAssistant: string[]
export function buildAll(): void
