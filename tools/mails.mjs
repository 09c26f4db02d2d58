// Sends the notices that wait in the database of a hosted installation, once: let its scheduler call this.
import { bin, ensurePackages, run } from './setup.mjs'

ensurePackages()
bin('vite/bin/vite.js', ['build', 'backend', '--logLevel', 'warn'])
run(process.execPath, ['backend/dist/sendMails.js'])
