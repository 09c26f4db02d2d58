// Runs all checks and tests, or, with names such as `gear-list`, the tests whose file or folder bears one of them.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { readdirSync } from 'node:fs'
import { bin, ensureBrowser, ensurePackages, run } from './setup.mjs'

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

const phase = async (name, work) => {
  const start = Date.now()
  console.log(`\n=== ${name}`)
  await work()
  console.log(`=== ${name}: ${Math.round((Date.now() - start) / 1000)} s`)
}

if (names.length && !wanted.length) {
  console.error(`No test file or folder is named ${names.join(' or ')}.`)
  process.exit(1)
}
ensurePackages()
if (!names.length) await phase('Checks', () => run(process.execPath, ['tools/check.mjs']))
// The build leaves most of the processor idle: unit tests take the rest.
const needsBuild = !names.length || browserTests.length > 0
const build = needsBuild
  ? spawn(process.execPath, ['tools/build.mjs'], { stdio: ['ignore', 'inherit', 'inherit'] })
  : undefined
const built = build && once(build, 'exit')
process.on('exit', () => build?.kill()) // when a unit test fails
if (!names.length || unitTests.length)
  await phase('Unit tests', () => bin('vitest/vitest.mjs', ['run', ...unitTests]))
if (built) {
  ensureBrowser()
  await phase('Build', async () => {
    const [code] = await built
    if (code !== 0) process.exit(code ?? 1)
  })
  const patterns = browserTests.map((file) => `/${file.replaceAll('.', '\\.')}$`)
  await phase('Browser tests', () => bin('@playwright/test/cli.js', ['test', '-c', 'app', ...patterns]))
}
