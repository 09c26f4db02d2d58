// Styles stand beside their component, take their colours from the tokens, and those of a feature reach no other one.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { basename, dirname, join, relative } from 'node:path'
import { root } from './setup.mjs'

const src = join(root, 'app/src')
const files = readdirSync(src, { recursive: true, withFileTypes: true })
  .filter((entry) => entry.isFile())
  .map((entry) => relative(src, join(entry.parentPath, entry.name)).replaceAll('\\', '/'))
const read = (file) => readFileSync(join(src, file), 'utf8')
const sheets = files
  .filter((file) => file.endsWith('.css') && file.includes('/'))
  .map((file) => ({ file, css: read(file).replace(/\/\*[\s\S]*?\*\//g, '') }))

/** The selectors of a style sheet without what stands in brackets, such as that of ":not()". */
function selectorsOf(css) {
  let text = css.replace(/@keyframes[^{]*\{(?:[^{}]*\{[^}]*\})*\s*\}/g, '')
  while (/\([^()]*\)/.test(text)) text = text.replace(/\([^()]*\)/g, '')
  return [...text.matchAll(/([^{};]+)\{/g)]
    .map(([, selector]) => selector.trim().replace(/\s+/g, ' '))
    .filter((selector) => !selector.startsWith('@'))
    .flatMap((selector) => selector.split(', '))
}

/** The classes that a selector begins with: of ".a.b > .c" they are a and b. */
const firstClasses = (selector) => {
  const [first] = selector.replace(/^((\[[^\]]*\]|[*>]) )+/, '').split(/[ >+~]/)
  return [...first.matchAll(/\.([\w-]+)/g)].map(([, name]) => name)
}

// The features that write a class on their elements or begin a selector with it; all other folders count as one.
const users = new Map()
const featureOf = (file) => /^features\/[^/]+/.exec(file)?.[0]
const note = (map, name, value) => map.set(name, (map.get(name) ?? new Set()).add(value))
const components = files.filter((file) => file.endsWith('.tsx') && !file.includes('.test.'))
const classesOf = new Map(
  components.map((file) => [
    file,
    [...read(file).matchAll(/(?:\bclassName=|\bclassNames\(\s*)["']([^"']*)["']/g)].flatMap(([, words]) =>
      words.split(' '),
    ),
  ]),
)
for (const [file, names] of classesOf) {
  for (const name of names) note(users, name, featureOf(file))
}
const homes = new Map() // the sheets that begin a selector with a class
for (const { file, css } of sheets) {
  for (const names of selectorsOf(css).map(firstClasses)) {
    for (const name of names) note(users, name, featureOf(file))
    if (names[0]) note(homes, names[0], file)
  }
}

/** All that loads together with a file. */
const imports = new Map()
function importsOf(file, found = new Set()) {
  if (!imports.has(file)) {
    imports.set(
      file,
      [...read(file).matchAll(/^(?:import|export)\s(?!type\b)[^'"]*['"](\.[^'"]+)['"]/gm)].flatMap(
        ([, path]) =>
          ['', '.tsx', '.ts', '/index.ts']
            .map((end) => join(dirname(file), path) + end)
            .filter((to) => files.includes(to)),
      ),
    )
  }
  for (const to of imports.get(file)) {
    if (!found.has(to)) importsOf(to, found.add(to))
  }
  return found
}

const problems = new Set()
for (const { file, css } of sheets) {
  if (!existsSync(join(src, file.replace(/css$/, 'tsx'))))
    problems.add(`${file}: no component ${basename(file, '.css')}.tsx stands beside it`)
  if (css.includes('@layer')) problems.add(`${file}: leave @layer out, the build adds it`)
  for (const [colour] of css.matchAll(/#[\da-f]{3,8}\b|\b(rgb|hsl)a?\(\d[^)]*\)|\bwhite\b(?!-)/gi))
    problems.add(`${file}: ${colour} belongs into tokens.css`)
  // The browser would look through the whole page after each change on it.
  if (/(:root|\bhtml)\S*:has\(/.test(css))
    problems.add(`${file}: set an attribute on the root in place of ":has()"`)
  if (!featureOf(file)) continue
  for (const selector of selectorsOf(css)) {
    const names = firstClasses(selector)
    if (names.some((name) => users.get(name).size === 1)) continue
    const taken = names.find((name) => !users.get(name).has(undefined))
    problems.add(
      taken
        ? `.${taken} is a class of ${[...users.get(taken)].join(' and ')}: each needs a name of its own`
        : `${file}: "${selector}" must begin with a class that only this feature uses`,
    )
  }
}
// Shared styles are always there; those of a feature come with their component.
for (const [file, names] of classesOf) {
  const isThere = (sheet) => {
    const component = sheet.replace(/css$/, 'tsx')
    return importsOf(file).has(sheet) || (files.includes(component) && importsOf(component).has(file))
  }
  for (const name of featureOf(file) ? names : []) {
    const sheets = [...(homes.get(name) ?? [])]
    if (sheets.length && sheets.every(featureOf) && !sheets.some(isThere))
      problems.add(`${file}: import ${basename(sheets[0])}, which styles .${name}`)
  }
}
for (const problem of problems) console.error(problem)
process.exit(problems.size ? 1 : 0)
