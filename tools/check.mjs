// Format, lint, types and whatever else can be told without running anything: what CI asks first.
import { spawn } from 'node:child_process'
import { join } from 'node:path'
import { ensurePackages, root } from './setup.mjs'

ensurePackages()
const program = (name) => join(root, 'node_modules', name)
const tsc = program('typescript/bin/tsc')
const checks = {
  'format and lint': [
    program('@biomejs/biome/bin/biome'),
    'check',
    '--error-on-warnings',
    '--diagnostic-level=warn',
    '.',
  ],
  'folder directions': ['tools/directions.mjs'],
  'addresses of pages': ['tools/pages.mjs'],
  'texts in both languages': ['tools/texts.mjs'],
  documents: ['tools/docs.mjs', '--check'],
  'persons in German texts': ['tools/german.mjs'],
  'places of styles': ['tools/styles.mjs'],
  'types of the app': [tsc, '-p', 'app'],
  'types of the service worker': [tsc, '-p', 'app/tsconfig.sw.json'],
  'types of tests and tools': [tsc, '-p', 'app/tsconfig.node.json'],
  'types of the backend': [tsc, '-p', 'backend'],
  'types of common rules': [tsc, '-p', 'common'],
  'kinds of records and both dictionaries': [
    program('vitest/vitest.mjs'),
    'run',
    '--project',
    'unit',
    '--reporter',
    'dot',
    'records/references',
    'sync/syncedKinds',
    'i18n/dictionaries',
  ],
  'dead code': [program('knip/bin/knip.js'), '--cache', '--no-progress'],
}

const results = await Promise.all(
  Object.entries(checks).map(
    ([name, args]) =>
      new Promise((resolve) => {
        const child = spawn(process.execPath, args, { cwd: root, env: { ...process.env, NO_COLOR: '1' } })
        let output = ''
        child.stdout.on('data', (text) => (output += text))
        child.stderr.on('data', (text) => (output += text))
        child.on('close', (code) => resolve({ name, code, output }))
      }),
  ),
)
for (const { name, code, output } of results) {
  if (code !== 0) console.error(`\n--- ${name} ---\n${output}`)
}
const failed = results.filter((result) => result.code !== 0).map((result) => result.name)
console.log(failed.length ? `Failed: ${failed.join(', ')}` : `All ${results.length} checks passed.`)
process.exit(failed.length ? 1 : 0)
