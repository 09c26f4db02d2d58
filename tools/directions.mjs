// Imports run downwards only: each folder imports those below it, and its own.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
import { root } from './setup.mjs'

/** From the top to the ground. Folders of one floor may import each other; Biome refuses circles among files. */
const floors = [
  { folders: ['app'], job: 'assembles everything' },
  { folders: ['features'], job: 'screens' },
  {
    folders: ['shared/components', 'shared/hooks', 'shared/contexts'],
    job: 'building blocks for any screen',
  },
  { folders: ['core'], job: 'reads and writes records for screens' },
  { folders: ['data'], job: 'services, records and rules' },
  { folders: ['i18n'], job: 'languages' },
  { folders: ['shared/services', 'shared/utils'], job: 'ground floor' },
  { folders: ['types'], job: 'record types' },
]

/** The floors within `data`. A folder that stands in no list holds rules, and its services in `services`. */
const domains = {
  pdf: ['pdf'],
  services: [
    ...['auth', 'backendClient', 'cloud-storage', 'collab', 'crash-reports', 'desktopShell', 'encryption'],
    ...['import', 'integrity', 'merge', 'native', 'notifications', 'offline', 'persistence', 'share'],
    ...['storage', 'storage-service', 'storageService', 'sync', 'user'],
  ],
  records: [
    ...['changes', 'migrations', 'normalizers', 'records'],
    ...['createEmptyState', 'mapReferences', 'mergePayloads', 'migrate', 'normalize', 'projectParts'],
    ...['recordCheck', 'recordKind', 'recordSection'],
  ],
}
const order = ['rules', 'records', 'services', 'pdf']
/** These join a domain to the services that collect them. */
const joints = /^data\/[\w-]+\/(companions|contentSources|onPasswordChange|sideEffects)$/

function dataFloorOf(path) {
  const [, domain, folder] = path.replace(/\.tsx?$/, '').split('/')
  const floor = order.find((name) => domains[name]?.includes(domain)) ?? 'rules'
  return floor === 'rules' && (folder === 'services' || joints.test(path.replace(/\.ts$/, '')))
    ? 'services'
    : floor
}

const whereTo = {
  rules: (path) => `move it to data/${path.split('/')[1]}/services, or what it needs down to the rules`,
  records: () => 'move what it needs down to the records or rules',
  services: () => 'what makes papers belongs to data/pdf or a feature',
}

const levelOf = (path) => {
  const isIn = (folder) => path === folder || path.startsWith(`${folder}/`)
  return floors.findIndex(({ folders }) => folders.some(isIn))
}
const importLine =
  /(?:^|\n)\s*(?:import|export)\s(?<names>[^'"]*?)from\s*['"](?<from>[^'"]+)['"]|import\(\s*['"](?<late>[^'"]+)['"]\s*\)|(?:^|\n)import\s*['"](?<only>[^'"]+)['"]/g
const onlyTypes = (names = '') =>
  /^type\s/.test(names) || /^\{(\s*type\s[^,]+,?)+\s*\}\s*$/.test(names.replaceAll('\n', ' '))

const problems = []
const isTest = (name) => /\.test\.tsx?$/.test(name)
const filesOf = (folder) =>
  readdirSync(join(root, folder), { recursive: true, withFileTypes: true })
    .filter(
      (entry) => entry.isFile() && /\.tsx?$/.test(entry.name) && !entry.parentPath.includes('node_modules'),
    )
    .map((entry) => join(entry.parentPath, entry.name))

function* importsOf(file) {
  for (const { groups } of readFileSync(file, 'utf8').matchAll(importLine)) {
    const target = groups.from ?? groups.late ?? groups.only
    if (/^(@\/|@common\/|\.)/.test(target)) yield { ...groups, target }
  }
}

const src = join(root, 'app/src')
const doors = new Map()

/** What the `index.ts` of a folder offers, by the file that it comes from. */
function offersOf(folder) {
  let offers = doors.get(folder)
  if (!offers) {
    offers = new Map()
    doors.set(folder, offers)
    const door = join(src, folder, 'index.ts')
    for (const [, names, from] of existsSync(door) ? readFileSync(door, 'utf8').matchAll(reExport) : [])
      offers.set(pathIn(src, door, from), [...(offers.get(pathIn(src, door, from)) ?? []), ...namesIn(names)])
  }
  return offers
}
const reExport = /export\s+(?:type\s+)?(\*|\{[^}]*\})\s+from\s+'([^']+)'/g
const namesIn = (names = '') =>
  names
    .replace(/^type\s|[{}]/g, '')
    .split(',')
    .map((name) => name.trim().replace(/^type\s|\sas\s.*$/g, ''))

/** The folder whose front door offers what is imported past it; what it does not offer has its own file's path. */
function doorTo(path, names) {
  if (!names || onlyTypes(names)) return null
  for (let folder = dirname(path); folder.includes('/'); folder = dirname(folder)) {
    const offered = offersOf(folder).get(path)
    if (offered && namesIn(names).some((name) => name && (offered[0] === '*' || offered.includes(name))))
      return folder
  }
  return null
}
const pathIn = (folder, file, target) =>
  relative(folder, resolve(dirname(file), target)).replaceAll('\\', '/')

for (const file of filesOf('app/src').filter((name) => !isTest(name))) {
  const path = pathIn(src, file, file)
  const from = levelOf(path)
  if (from < 0) continue
  for (const { target, names, late } of importsOf(file)) {
    if (target.startsWith('@common/')) continue
    const to = target.startsWith('@/') ? target.slice(2) : pathIn(src, file, target)
    const complain = (advice) => problems.push(`${path} imports ${to}: ${advice}`)
    if (to.startsWith('../')) {
      if (/(^|\/)backend\//.test(to)) complain('what both need belongs to common')
      continue
    }
    const level = levelOf(to)
    if (level < 0) continue
    const [room, name] = path.split('/')
    if (level < from)
      complain(
        `${floors[from].folders[0]} must not import ${floors[level].folders[0]} (${floors[level].job})`,
      )
    if (room === 'features' && to.startsWith('features/') && to.split('/')[1] !== name)
      complain('move what two features need to shared, core or data')
    if (room === 'data' && to.startsWith('data/') && !onlyTypes(names)) {
      const [mine, theirs] = [dataFloorOf(path), dataFloorOf(to)]
      if (order.indexOf(theirs) > order.indexOf(mine))
        complain(`${mine} must not import ${theirs}: ${whereTo[mine](path)}`)
    }
    if (
      room !== 'features' &&
      to.startsWith('features/') &&
      to.split('/').length > 2 &&
      !/\/(routes|settingsSections|projectTabs|gearSources|onStart)$/.test(to)
    )
      complain(`use the front door features/${to.split('/')[1]}`)
    const [top] = to.split('/')
    const door = late || top === room ? null : doorTo(to, names)
    if (door) complain(`what ${door}/index.ts offers is imported from there`)
  }
}

for (const file of [...filesOf('backend'), ...filesOf('common')].filter((name) => !isTest(name))) {
  const path = pathIn(root, file, file)
  const [room, folder] = path.split('/')
  if (folder === 'test') continue // They try what the application sends, with its own code.
  for (const { target } of importsOf(file)) {
    const to = pathIn(root, file, target)
    const [other] = to.split('/')
    if (other !== room && (room === 'common' || other !== 'common'))
      problems.push(
        `${path} imports ${to}: ${room === 'common' ? 'common imports nothing else' : 'what both need belongs to common'}`,
      )
  }
}

for (const problem of problems) console.error(problem)
process.exit(problems.length ? 1 : 0)
