/*
 * Puts together the text of a Content-Security-Policy. A fixed table gives the base, and the
 * additions are the hash of one inline script, the backend's origins and whatever the
 * `contentSources.ts` files under `src/features` and `src/data` return for the settings. The table
 * also sets which directives exist and their order.
 */
import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { runnerImport } from 'vite'
import type { ContentSources } from '../src/shared/contexts/registries.ts'

const ownSources: Record<string, string[]> = {
  'default-src': ["'self'"],
  'script-src': ["'self'", "'wasm-unsafe-eval'"],
  'style-src': ["'self'", "'unsafe-inline'"],
  'img-src': ["'self'", 'data:', 'blob:', 'https:'],
  'media-src': ["'self'", 'data:', 'blob:', 'https:'],
  'font-src': ["'self'", 'data:'],
  'connect-src': ["'self'", 'data:', 'blob:'],
  'worker-src': ["'self'", 'blob:'],
  'frame-src': ["'self'", 'blob:', 'https:'],
  'object-src': ["'self'", 'blob:'],
  'base-uri': ["'self'"],
  'form-action': ["'self'"],
}

/** A backend at an address of its own, with its sockets. */
const backendSources = ({ VITE_BACKEND_URL, VITE_FUNCTIONS_URL }: Record<string, string>) =>
  [VITE_BACKEND_URL, VITE_FUNCTIONS_URL].flatMap((address) => {
    // An unset or relative address adds nothing, where `new URL` would throw.
    if (!address || !URL.canParse(address)) return []
    const { origin } = new URL(address)
    // Only the leading `http` is replaced, so `https:` turns into `wss:` and `http:` into `ws:`.
    return [origin, origin.replace(/^http/, 'ws')]
  })

async function collectSources(root: string): Promise<ContentSources[]> {
  const files = ['features', 'data']
    .flatMap((floor) => readdirSync(join(root, 'src', floor)).map((name) => join(root, 'src', floor, name)))
    .map((folder) => join(folder, 'contentSources.ts'))
    .filter((file) => existsSync(file))
  // These are TypeScript modules of the application, so Vite has to transform them before the
  // build can run them.
  const loaded = files.map((file) => runnerImport<{ contentSources: ContentSources }>(file))
  return (await Promise.all(loaded)).map(({ module }) => module.contentSources)
}

/** What the pages may load and call. It stands in each entry page; our server sends it as a header too. */
export async function contentPolicy(
  root: string,
  settings: Record<string, string>,
  scriptHash: string,
): Promise<string> {
  const additions = [
    { 'script-src': [`'sha256-${scriptHash}'`], 'connect-src': backendSources(settings) },
    ...(await collectSources(root)).map((sources) => sources(settings)),
  ]
  return Object.entries(ownSources)
    .map(([name, own]) => {
      // An addition counts only under a name that `ownSources` has. The set drops a source that
      // several folders ask for.
      const more = additions.flatMap((sources) => sources[name as keyof typeof sources] ?? [])
      return [name, ...new Set([...own, ...more])].join(' ')
    })
    .join('; ')
}
