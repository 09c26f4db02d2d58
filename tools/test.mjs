// Runs all checks and tests, or, with names such as `gear-list`, the tests whose file or folder bears one of them.
import { readdirSync } from 'node:fs'
import { bin, buildAll, ensureBrowser, ensurePackages, run } from './setup.mjs'

/** `gearList`, `gear-list` and "gear list" are one name. */
const plain = (text) => text.toLowerCase().replace(/[^a-z0-9/]/g, '')
const names = process.argv.slice(2)
const testFiles = ['common', 'app/src', 'app/e2e', 'backend/src', 'backend/test']
  .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`))
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.(test|spec)\.tsx?$/.test(file))
const wanted = testFiles.filter((file) => names.some((name) => plain(file).includes(plain(name))))
const browserTests = wanted.filter((file) => file.startsWith('app/e2e/'))
const unitTests = wanted.filter((file) => !file.startsWith('app/e2e/'))

const phase = (name, work) => {
  const start = Date.now()
  console.log(`\n=== ${name}`)
  work()
  console.log(`=== ${name}: ${Math.round((Date.now() - start) / 1000)} s`)
}

if (names.length && !wanted.length) {
  console.error(`No test file or folder is named ${names.join(' or ')}.`)
  process.exit(1)
}
ensurePackages()
if (!names.length) phase('Checks', () => run(process.execPath, ['tools/check.mjs']))
if (!names.length || unitTests.length)
  phase('Unit tests', () => bin('vitest/vitest.mjs', ['run', ...unitTests]))
if (!names.length || browserTests.length) {
  ensureBrowser()
  phase('Build', buildAll)
  const patterns = browserTests.map((file) => `/${file.replaceAll('.', '\\.')}$`)
  phase('Browser tests', () => bin('@playwright/test/cli.js', ['test', '-c', 'app', ...patterns]))
}
