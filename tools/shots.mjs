// Pictures every screen into shots/, named screen-size-theme-language. Give names to picture only those screens. With
// --landing it makes the pictures of the page about Kelvora anew.
import { mkdirSync, rmSync } from 'node:fs'
import { prepareBuiltApp } from './builtApp.mjs'
import { root } from './setup.mjs'

const { load, wanted } = await prepareBuiltApp()
const isForLanding = process.argv.includes('--landing')
const { takePictures } = await load(`/e2e/support/${isForLanding ? 'landingPictures' : 'pictures'}.ts`)
const folder = isForLanding ? 'app/src/features/landing/pictures' : 'shots'
if (!wanted.length) rmSync(`${root}/${folder}`, { recursive: true, force: true })
mkdirSync(`${root}/${folder}`, { recursive: true })
console.log(`${await takePictures(`${root}/${folder}`, wanted)} pictures in ${folder}/`)
process.exit(0)
