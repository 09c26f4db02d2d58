// Pictures every screen into shots/, named screen-size-theme-language. Give names to picture only those screens.
import { mkdirSync, rmSync } from 'node:fs'
import { prepareBuiltApp } from './builtApp.mjs'
import { root } from './setup.mjs'

const { load, wanted } = await prepareBuiltApp()
const { takePictures } = await load('/e2e/support/pictures.ts')
const folder = `${root}/shots`
if (!wanted.length) rmSync(folder, { recursive: true, force: true })
mkdirSync(folder, { recursive: true })
console.log(`${await takePictures(folder, wanted)} pictures in shots/`)
process.exit(0)
