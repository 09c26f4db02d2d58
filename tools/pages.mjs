// Every page that a feature provides has its address in the route table, without which nobody could open it, and every
// address a title in both languages.
import { readdirSync, readFileSync } from 'node:fs'
import { loadModules } from './modules.mjs'
import { root } from './setup.mjs'

const table = 'app/src/app/routes/routeTable.ts'
const load = await loadModules()
const { routeTable } = await load(table)
const known = new Set(routeTable.map(({ path }) => path))

const problems = []
for (const file of readdirSync('app/src/features', { recursive: true }).filter((name) =>
  /^[^/\\]+[/\\]routes\.ts$/.test(name),
)) {
  const { routes } = await load(`app/src/features/${file}`)
  for (const { path } of routes) {
    if (!known.has(path))
      problems.push(`features/${file} has a page at ${path}: add page('${path}', …) to ${table}`)
  }
}

for (const language of ['en', 'de']) {
  const file = `app/src/i18n/${language}/navigation.json`
  const { pages } = JSON.parse(readFileSync(`${root}/${file}`, 'utf8'))
  const missing = routeTable.filter(({ titleKey }) => !pages[titleKey.replace('navigation.pages.', '')])
  for (const { path, titleKey } of missing)
    problems.push(`The page at ${path} has no title in ${file}: add ${titleKey.replace('navigation.', '')}`)
}
for (const problem of problems) console.error(problem)
process.exit(problems.length ? 1 : 0)
