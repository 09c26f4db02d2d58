// Imports run downwards only. Each folder may import those below it in this list, and its own.
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
import { root } from './setup.mjs'

const floors = [
  { folder: 'app', job: 'assembles everything' },
  { folder: 'features', job: 'screens; no feature imports another' },
  { folder: 'shared/components', job: 'building blocks for any screen' },
  { folder: 'shared/hooks', job: 'building blocks for any screen' },
  { folder: 'shared/contexts', job: 'building blocks for any screen' },
  { folder: 'core', job: 'reads and writes records for screens' },
  { folder: 'data', job: 'services and rules' },
  { folder: 'i18n', job: 'languages' },
  { folder: 'shared/services', job: 'ground floor' },
  { folder: 'shared/utils', job: 'ground floor' },
  { folder: 'types', job: 'record types' },
]
// Folders that stand on one floor may import each other; Biome refuses circles among them.
const levels = {
  app: 6,
  features: 5,
  'shared/components': 4,
  'shared/hooks': 4,
  'shared/contexts': 4,
  core: 3,
  data: 2,
  i18n: 1,
  'shared/services': 0,
  'shared/utils': 0,
  types: -1,
} // prettier-ignore

const src = join(root, 'app/src')
const floorOf = (path) => floors.find(({ folder }) => path === folder || path.startsWith(`${folder}/`))
const importLine =
  /(?:^|\n)\s*(?:import|export)\s[^'"]*?from\s*['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)|(?:^|\n)import\s*['"]([^'"]+)['"]/g

const problems = []
for (const entry of readdirSync(src, { recursive: true, withFileTypes: true })) {
  if (!entry.isFile() || !/\.tsx?$/.test(entry.name) || /\.test\.tsx?$/.test(entry.name)) continue
  const file = join(entry.parentPath, entry.name)
  const path = relative(src, file).replaceAll('\\', '/')
  const from = floorOf(path)
  if (!from) continue
  for (const match of readFileSync(file, 'utf8').matchAll(importLine)) {
    const target = match[1] ?? match[2] ?? match[3]
    if (!target.startsWith('@/') && !target.startsWith('.')) continue
    const to = target.startsWith('@/')
      ? target.slice(2)
      : relative(src, resolve(dirname(file), target)).replaceAll('\\', '/')
    const floor = floorOf(to)
    if (!floor) continue
    if (levels[floor.folder] > levels[from.folder])
      problems.push(`${path} imports ${to}: ${from.folder} must not import ${floor.folder} (${floor.job})`)
    const [, feature] = path.split('/')
    if (from.folder === 'features' && floor.folder === 'features' && to.split('/')[1] !== feature)
      problems.push(`${path} imports ${to}: move what two features need to shared, core or data`)
    if (
      from.folder !== 'features' &&
      floor.folder === 'features' &&
      to.split('/').length > 2 &&
      !/\/(routes|settingsSections|projectTabs|gearSources|onStart)$/.test(to)
    )
      problems.push(`${path} imports ${to}: use the front door features/${to.split('/')[1]}`)
    // The build takes only what is used of these, so nobody has a reason to go around.
    const [, domain] = /^data\/(projects|owned-gear)\//.exec(to) ?? []
    if (domain && !match[2] && !path.startsWith(`data/${domain}/`))
      problems.push(`${path} imports ${to}: use the front door data/${domain}`)
  }
}
for (const problem of problems) console.error(problem)
process.exit(problems.length ? 1 : 0)
