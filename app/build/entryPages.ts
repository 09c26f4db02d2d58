import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { loadEnv, type Plugin, type Rolldown, runnerImport } from 'vite'
import type { EntryPage } from '../src/app/entryPage.ts'
import { contentPolicy } from './contentPolicy.ts'
import { operatorDefinition } from './operator.ts'

type Bundle = Rolldown.OutputBundle

interface Rendered {
  renderedPages: readonly EntryPage[]
  /** What every page says where scripts are switched off. */
  withoutScripts: Record<EntryPage['locale'], string>
}

/** Chooses the theme before anything is painted. Every entry page carries the same text. */
const prePaintScript = readFileSync(new URL('prePaint.js', import.meta.url), 'utf8').trim()

/** Stands on the page until the application runs; `BootSplash` draws the same picture. */
const bootShell =
  '<div id="boot-shell" class="boot" role="status" aria-live="polite" aria-label="Loading Kelvora">' +
  '<div class="boot-ring"><img src="/splash-icon.png" alt="" /><i class="boot-orb"></i></div></div>'

/** Draws the public pages with the application's own code. Styles are of no use there. */
async function renderPages(root: string): Promise<Rendered> {
  const withoutStyles: Plugin = {
    name: 'without-styles',
    enforce: 'pre',
    resolveId: (id) => (/\.css(\?|$)/.test(id) ? '\0without-styles' : null),
    load: (id) => (id === '\0without-styles' ? 'export default ""' : null),
  }
  const { module } = await runnerImport<Rendered>(join(root, 'src/app/renderedPages.tsx'), {
    root,
    logLevel: 'error',
    plugins: [withoutStyles],
    resolve: { tsconfigPaths: true },
    oxc: { jsx: { runtime: 'automatic', development: false } },
    define: {
      ...operatorDefinition(),
      'import.meta.env.PROD': 'false', // All German texts at once, and from the source.
      'import.meta.env.VITE_PUBLIC_ORIGIN': JSON.stringify(
        process.env.VITE_PUBLIC_ORIGIN ?? process.env.PUBLIC_ORIGIN,
      ),
    },
  })
  return module
}

/** The styles that load with a page's code. */
function stylesOf(name: string, bundle: Bundle): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const found = new Set<string>()
  const seen = new Set<string>()
  const add = (fileName: string) => {
    const chunk = chunks.find((candidate) => candidate.fileName === fileName)
    if (!chunk || seen.has(fileName)) return
    seen.add(fileName)
    for (const file of chunk.viteMetadata?.importedCss ?? []) found.add(file)
    chunk.imports.forEach(add)
  }
  for (const chunk of chunks) {
    if (chunk.isDynamicEntry && chunk.name === name) add(chunk.fileName)
  }
  return [...found]
}

/** Pictures have other addresses in the build than in the code that was rendered. */
const withBuiltFiles = (body: string, bundle: Bundle) =>
  body.replace(/\/(src\/[^"?]+\.webp)/g, (address, source: string) => {
    const file = Object.values(bundle).find(
      (candidate) => candidate.type === 'asset' && candidate.originalFileNames.includes(source),
    )
    return file ? `/${file.fileName}` : address
  })

const escapeHtml = (text = '') =>
  text.replace(/[&<>"]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' })[sign] ?? sign)

/** Vite writes the map last, and pages may run no script whose hash the policy lacks. */
const allowImportMap = (page: string) => {
  const map = /<script type="importmap">(.*?)<\/script>/s.exec(page)?.[1]
  if (map === undefined) throw new Error('The entry page has no import map')
  const hash = createHash('sha256').update(map).digest('base64')
  return page.replace(/script-src /, `$&'sha256-${hash}' `)
}

/**
 * Completes the entry pages: theme script, first picture and, in a build, what the page may load. Public pages get one
 * of their own for each language, which can be read before any script has run.
 */
export function entryPages(): Plugin {
  let policy = ''
  let root = ''
  return {
    name: 'entry-pages',
    async configResolved(config) {
      root = config.root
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
    generateBundle: {
      order: 'post',
      async handler(_, bundle) {
        const start = bundle['index.html']
        if (start?.type !== 'asset') return
        const { renderedPages, withoutScripts } = await renderPages(root)
        const template = allowImportMap(String(start.source))
        delete bundle['importmap.json'] // The import map stands in the pages themselves.
        const inLanguage = (locale: EntryPage['locale']) =>
          template
            .replace('<html lang="en">', `<html lang="${locale}">`)
            .replace(/<noscript>.*<\/noscript>/s, () => withoutScripts[locale])
        start.source = inLanguage('en')
        for (const { path, locale, name, head, body } of renderedPages) {
          const styles = stylesOf(name, bundle)
            .filter((file) => !template.includes(file))
            .map((file) => `<link rel="stylesheet" crossorigin href="/${file}">`)
          const data = JSON.stringify(head.jsonLd ?? {}).replaceAll('<', '\\u003c')
          const title = `<title>${escapeHtml(head.title)} | Kelvora</title>`
          const description = `<meta name="description" content="${escapeHtml(head.description)}" />`
          this.emitFile({
            type: 'asset',
            fileName: `${path.slice(1)}/index${locale === 'en' ? '' : `.${locale}`}.html`,
            source: inLanguage(locale)
              .replace(/<title>.*?<\/title>/, () => title)
              .replace(/<meta name="description".*?>/, () => description)
              // Reading needs no script: on a slow network they would take the styles' room.
              .replaceAll(/ *<link rel="modulepreload".*?>\n/g, '')
              .replace('<script type="module"', '$& fetchpriority="low"')
              .replace('</head>', () =>
                [...styles, `<script type="application/ld+json">${data}</script>`, '</head>'].join('\n'),
              )
              .replace(bootShell, () => withBuiltFiles(body, bundle) || bootShell),
          })
        }
      },
    },
  }
}
