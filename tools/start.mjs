// Builds the application, and serves it with its accounts and data at one address.
import { buildAll, ensurePackages, run } from './setup.mjs'

ensurePackages()
buildAll()
run(process.execPath, ['backend/dist/server.js'])
