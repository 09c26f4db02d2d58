import { buildAll, ensurePackages, run } from './setup.mjs'

ensurePackages()
buildAll()
run(process.execPath, ['backend/dist/server.js'])
