// Builds the application, and serves it with its accounts and data at one address.
import { keepScripts } from './keepScripts.mjs'
import { buildAll, ensurePackages, run } from './setup.mjs'

ensurePackages()
keepScripts()
buildAll()
run(process.execPath, ['backend/dist/server.js'])
