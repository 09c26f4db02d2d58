import { build, type Plugin, type Rolldown } from 'vite'

const ubuntu = '@expo-google-fonts/ubuntu'

/** Large libraries that pages and several workers use. Workers are bundled apart: each would bring its own copy. */
const engines: Record<string, { name: string; hasDefault?: boolean }> = {
  'pdfmake/build/pdfmake': { name: 'pdfmake', hasDefault: true },
  'pdfjs-dist/legacy/build/pdf.mjs': { name: 'pdfjs' },
  '@cantoo/pdf-lib': { name: 'pdf-lib' },
  '@cantoo/fontkit': { name: 'fontkit', hasDefault: true },
  '@e965/xlsx': { name: 'xlsx' },
  docx: { name: 'docx' },
  [`${ubuntu}/400Regular/Ubuntu_400Regular.ttf?inline`]: { name: 'regular', hasDefault: true },
  [`${ubuntu}/400Regular_Italic/Ubuntu_400Regular_Italic.ttf?inline`]: { name: 'italic', hasDefault: true },
  [`${ubuntu}/700Bold/Ubuntu_700Bold.ttf?inline`]: { name: 'bold', hasDefault: true },
  [`${ubuntu}/700Bold_Italic/Ubuntu_700Bold_Italic.ttf?inline`]: { name: 'bold-italic', hasDefault: true },
}
const prefix = 'engine:'

async function buildEngines(root: string): Promise<Rolldown.OutputChunk[]> {
  const sources = new Map(Object.keys(engines).map((source) => [prefix + engines[source]?.name, source]))
  const entries: Plugin = {
    name: 'engine-entries',
    resolveId: (id) => (sources.has(id) ? id : null),
    load(id) {
      const source = sources.get(id)
      if (!source) return null
      const names = engines[source]?.hasDefault ? '{ default }' : '*'
      return `export ${names} from ${JSON.stringify(source)}`
    },
  }
  const result = await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    plugins: [entries],
    build: {
      write: false,
      modulePreload: false,
      rolldownOptions: {
        input: Object.fromEntries(Object.values(engines).map(({ name }) => [name, prefix + name])),
        preserveEntrySignatures: 'strict',
        output: { entryFileNames: 'assets/[name]-[hash].js', chunkFileNames: 'assets/[hash].js' },
      },
    },
  })
  return [result]
    .flat()
    .flatMap((bundle) => ('output' in bundle ? bundle.output.filter((file) => file.type === 'chunk') : []))
}

/** The built libraries: pages and workers of a build share them. */
let built: Promise<Rolldown.OutputChunk[]> | undefined

/** Builds these libraries once, as files that all others import by their address. */
export function sharedEngines(): Plugin {
  let root = ''
  let isWorker = false
  return {
    name: 'shared-engines',
    apply: (_, env) => env.command === 'build' && !env.isSsrBuild,
    enforce: 'pre',
    configResolved(config) {
      root = config.root
      isWorker = config.isWorker
    },
    async resolveId(source) {
      const engine = engines[source]
      if (!engine) return null
      built ??= buildEngines(root)
      const file = (await built).find(({ isEntry, name }) => isEntry && name === engine.name)
      if (!file) this.error(`${source} was not built`)
      return { id: `/${file.fileName}`, external: 'absolute' }
    },
    async generateBundle() {
      if (isWorker) return
      built ??= buildEngines(root)
      for (const { fileName, code } of await built) this.emitFile({ type: 'asset', fileName, source: code })
    },
  }
}
