import { bin, buildAll, ensureBrowser, ensurePackages, run } from './setup.mjs'

ensurePackages()
ensureBrowser()
run(process.execPath, ['tools/check.mjs'])
bin('vitest/vitest.mjs', ['run'])
buildAll()
bin('@playwright/test/cli.js', ['test', '-c', 'app'])
