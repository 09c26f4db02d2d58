// Signs everybody out with new keys, after somebody may have read the old ones. Stop the server first.
import { bin, ensurePackages, run } from './setup.mjs'

ensurePackages()
bin('vite/bin/vite.js', ['build', 'backend', '--logLevel', 'warn'])
run(process.execPath, ['backend/dist/renewKeys.js'])
