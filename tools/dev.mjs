import { bin, ensurePackages } from './setup.mjs'

ensurePackages()
bin('vite/bin/vite.js', ['app', ...process.argv.slice(2)])
