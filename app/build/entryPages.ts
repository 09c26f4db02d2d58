import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { loadEnv, type Plugin } from 'vite'

/** Chooses the theme before anything is painted. Every entry page carries the same text. */
const prePaintScript = readFileSync(new URL('prePaint.js', import.meta.url), 'utf8').trim()

/** Stands on the page until the application runs; `BootSplash` draws the same picture. */
const bootShell =
  '<div id="boot-shell" class="boot" role="status" aria-live="polite" aria-label="Loading Kelvora">' +
  '<div class="boot-ring"><img src="/splash-icon.png" alt="" /><i class="boot-orb"></i></div></div>'

function contentPolicy(backends: string[]): string {
  const scriptHash = createHash('sha256').update(prePaintScript).digest('base64')
  return Object.entries({
    'default-src': "'self'",
    'script-src': `'self' 'wasm-unsafe-eval' 'sha256-${scriptHash}'`,
    'style-src': "'self' 'unsafe-inline'",
    'img-src': "'self' data: blob: https:",
    'media-src': "'self' data: blob: https:",
    'font-src': "'self' data:",
    'connect-src': ["'self' data: blob: https: wss:", ...backends].join(' '),
    'worker-src': "'self' blob:",
    'frame-src': "'self' blob: https:",
    'object-src': "'self' blob:",
    'base-uri': "'self'",
  })
    .map(([name, sources]) => `${name} ${sources}`)
    .join('; ')
}

/** Completes the entry pages: theme script, first picture and, in a build, what the page may load. */
export function entryPages(): Plugin {
  let policy = ''
  return {
    name: 'entry-pages',
    configResolved(config) {
      if (config.command !== 'build') return // The development server adds scripts of its own.
      const settings = loadEnv(config.mode, config.envDir || config.root, 'VITE_')
      const backends = [settings.VITE_BACKEND_URL, settings.VITE_FUNCTIONS_URL].flatMap((address) =>
        address && URL.canParse(address) ? [new URL(address).origin] : [],
      )
      policy = contentPolicy(backends)
    },
    transformIndexHtml(page) {
      const meta = policy && `<meta http-equiv="Content-Security-Policy" content="${policy}" />\n    `
      return page
        .replace('<!-- pre-paint -->', () => `${meta}<script>${prePaintScript}</script>`)
        .replace('<!-- boot-shell -->', () => bootShell)
    },
  }
}
