// Builds the application without starting it. Name the folder of the version before, so that its open pages go on.
import { keepScripts } from './keepScripts.mjs'
import { buildAll, ensurePackages } from './setup.mjs'

ensurePackages()
keepScripts(process.argv[2])
buildAll()
