// The files of the project, read once.
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from '../setup.mjs'

const skipped = /^(node_modules|dist|shots|test-results|data-local|\..*)$/

/** All files below a folder whose names fit, by their paths from the top of the project. */
export function filesBelow(folder, kind = /./) {
  return readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = folder ? `${folder}/${entry.name}` : entry.name
    if (entry.isDirectory()) return skipped.test(entry.name) ? [] : filesBelow(path, kind)
    return entry.isFile() && kind.test(entry.name) ? [path] : []
  })
}

const texts = new Map()
/** With plain line ends, also in a checkout on Windows. */
export function readText(path) {
  if (!texts.has(path)) texts.set(path, readFileSync(join(root, path), 'utf8').replaceAll('\r\n', '\n'))
  return texts.get(path)
}

/** With the line ends that the file has. */
export function writeText(path, text) {
  const isWindows = isFile(path) && readFileSync(join(root, path), 'utf8').includes('\r\n')
  writeFileSync(join(root, path), isWindows ? text.replaceAll('\n', '\r\n') : text)
  texts.set(path, text)
}

export const readJson = (path) => JSON.parse(readText(path))

const statOf = (path) => statSync(join(root, path), { throwIfNoEntry: false })
export const isFile = (path) => Boolean(statOf(path)?.isFile())
export const isFolder = (path) => Boolean(statOf(path)?.isDirectory())

/** What a document says may come from any of these. */
export const sourceFiles = [
  'app/src',
  'app/e2e',
  'app/bench',
  'app/build',
  'app/test',
  'common',
  'tools',
  'backend/src',
  'backend/functions',
  'backend/migrations',
  'backend/platform',
  'backend/test',
].flatMap((folder) => filesBelow(folder, /\.(tsx?|m?js|css|sql|html|json|sh|service|timer|conf)$/))
