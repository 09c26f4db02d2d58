// What a feature is said to do has a place in its design or under "Verification". Components are declared where the design says, and tests are there.
import { basename } from 'node:path'
import { featureOf } from '../features.mjs'
import { readText, sourceFiles } from '../files.mjs'

const isTest = /\.(test|spec)\.tsx?$/
const tests = new Set(sourceFiles.filter((file) => isTest.test(file)).map((file) => basename(file)))

const declarations = /\b(?:function\*?|const|let|class|interface|type)\s+([\w$]+)/g
const known = new Map()
/** All that the files of a folder declare, and their own names. What is no script declares every word in it. */
function declaredIn(place) {
  if (!known.has(place)) {
    const files = sourceFiles.filter(
      (file) => !isTest.test(file) && (file === place || file.startsWith(`${place}/`)),
    )
    const words = files.flatMap((file) => [
      basename(file).replace(/\..*/, ''),
      ...(/\.tsx?$/.test(file)
        ? Array.from(readText(file).matchAll(declarations), ([, name]) => name)
        : (readText(file).match(/[\w$]+/g) ?? [])),
    ])
    known.set(place, new Set(words))
  }
  return known.get(place)
}

export default function* places(documents) {
  for (const document of documents) {
    const { path } = document
    const feature = featureOf(path)
    if (!feature || feature.isArchived) continue
    const { standing, designed, components, seen } = feature
    if (path.endsWith('/requirements.md')) {
      for (const { id, line } of standing) {
        if (!designed.has(id) && !seen.some(({ ids }) => ids.has(id))) {
          yield {
            path,
            line,
            text: `${id} has a place neither in the design nor under "Verification" of the status`,
          }
        }
      }
    }
    if (path.endsWith('/design.md')) {
      for (const { names, places: folders, line } of components) {
        if (!folders.length) yield { path, line, text: 'the location is a folder in `code`' }
        for (const name of names) {
          if (
            folders.length &&
            /^[\w$]+$/.test(name) &&
            !folders.some((folder) => declaredIn(folder).has(name))
          )
            yield { path, line, text: `${folders.join(', ')} declares no ${name}` }
        }
      }
    }
    if (path.endsWith('/status.md')) {
      for (const { tests: named, line } of seen) {
        for (const test of named) {
          if (!tests.has(basename(test))) yield { path, line, text: `there is no test ${test}` }
        }
      }
    }
  }
}
