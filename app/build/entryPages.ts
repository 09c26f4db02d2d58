import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { loadEnv, type Plugin } from 'vite'
import { contentPolicy } from './contentPolicy.ts'

/** Chooses the theme before anything is painted. Every entry page carries the same text. */
const prePaintScript = readFileSync(new URL('prePaint.js', import.meta.url), 'utf8').trim()

/** Stands on the page until the application runs; `BootSplash` draws the same picture. */
const bootShell =
  '<div id="boot-shell" class="boot" role="status" aria-live="polite" aria-label="Loading Kelvora">' +
  '<div class="boot-ring"><img src="/splash-icon.png" alt="" /><i class="boot-orb"></i></div></div>'

/** Completes the entry pages: theme script, first picture and, in a build, what the page may load. */
export function entryPages(): Plugin {
  let policy = ''
  return {
    name: 'entry-pages',
    async configResolved(config) {
      if (config.command !== 'build') return // The development server adds scripts of its own.
      const settings = loadEnv(config.mode, config.envDir || config.root, 'VITE_')
      const scriptHash = createHash('sha256').update(prePaintScript).digest('base64')
      policy = await contentPolicy(config.root, settings, scriptHash)
    },
    transformIndexHtml(page) {
      const meta = policy && `<meta http-equiv="Content-Security-Policy" content="${policy}" />\n    `
      return page
        .replace('<!-- pre-paint -->', () => `${meta}<script>${prePaintScript}</script>`)
        .replace('<!-- boot-shell -->', () => bootShell)
    },
  }
}
