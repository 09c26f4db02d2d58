// Imports run downwards only: each folder imports those below it, and its own.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
import { dataFloors, floors } from './floors.mjs'
import { root } from './setup.mjs'

const order = Object.keys(dataFloors)
/** Services collect these from the folders of the rules. */
const collected = /^(companions(\.example)?|contentSources|onPasswordChange|sideEffects|services)$/
const advice = {
  rules: (domain) => `move it to data/${domain}/services, or what it needs down to the rules`,
  records: () => 'move what it needs down to the records or rules',
  services: () => 'what makes papers belongs to data/pdf or a feature',
}

const src = join(root, 'app/src')
const pathFrom = (folder, file, target = '.') =>
  relative(folder, target.startsWith('@/') ? join(src, target.slice(2)) : resolve(dirname(file), target))
    .replaceAll('\\', '/')
    .replace(/\.tsx?$/, '')

/** Where a path of `app/src` stands; `dataFloor` is empty outside `data`. */
function placeOf(path) {
  const level = floors.findIndex(({ folders }) =>
    folders.some((folder) => `${path}/`.startsWith(`${folder}/`)),
  )
  const [room, domain, part] = path.split('/')
  const listed = order.find((floor) => dataFloors[floor].includes(domain))
  const dataFloor = room === 'data' ? (listed ?? (collected.test(part) ? 'services' : 'rules')) : ''
  return { level, room, domain, dataFloor, folder: /^(shared\/)?[^/]+/.exec(path)?.[0] }
}

const importLine =
  /(?:^|\n)\s*(?:import|export)\s(?<names>[^'"]*?)from\s*['"](?<from>[^'"]+)['"]|import\(\s*['"](?<late>[^'"]+)['"]\s*\)|(?:^|\n)import\s*['"](?<only>[^'"]+)['"]/g
const exportLine = /export\s+(?:type\s+)?(\*|\{[^}]*\})\s+from\s+'([^']+)'/g
const isTypes = (names = '') => /^type\s|^\{(\s*type\s[^,]+,?)+\s*\}\s*$/.test(names)
const namesIn = (names) =>
  names
    .replace(/[{}]/g, '')
    .split(',')
    .map((name) => name.trim().replace(/^type\s|\sas\s.*$/g, ''))
    .filter(Boolean)

const sourcesIn = (folder) =>
  readdirSync(join(root, folder), { recursive: true, withFileTypes: true })
    .filter(({ name, parentPath }) => /\.tsx?$/.test(name) && !parentPath.includes('node_modules'))
    .filter(({ name }) => !/\.test\.tsx?$/.test(name))
    .map(({ name, parentPath }) => join(parentPath, name))

function* importsOf(file) {
  for (const { groups } of readFileSync(file, 'utf8').matchAll(importLine)) {
    const target = groups.from ?? groups.late ?? groups.only
    if (/^(@\/|\.)/.test(target)) yield { target, names: groups.names, isLate: Boolean(groups.late) }
  }
}

const doors = new Map()
/** What the `index.ts` of a folder offers, by the file that it comes from. */
function offersOf(folder) {
  const offers = doors.get(folder) ?? new Map()
  if (!doors.has(folder)) {
    doors.set(folder, offers)
    const door = join(src, folder, 'index.ts')
    const lines = existsSync(door) ? readFileSync(door, 'utf8').matchAll(exportLine) : []
    for (const [, names, from] of lines) {
      const file = pathFrom(src, door, from)
      offers.set(file, [...(offers.get(file) ?? []), ...namesIn(names)])
    }
  }
  return offers
}

/** The folder around `to` whose front door offers these names to `path`. */
function doorTo(to, names, path) {
  for (let folder = dirname(to); folder.includes('/'); folder = dirname(folder)) {
    if (path.startsWith(`${folder}/`)) return null
    const offers = offersOf(folder).get(to) ?? []
    if (offers.includes('*') || namesIn(names).some((name) => offers.includes(name))) return folder
  }
  return null
}

const problems = []

for (const file of sourcesIn('app/src')) {
  const path = pathFrom(src, src, file)
  const mine = placeOf(path)
  if (mine.level < 0) continue
  for (const { target, names, isLate } of importsOf(file)) {
    const to = pathFrom(src, file, target)
    const theirs = placeOf(to)
    const complain = (reason) => problems.push(`${path} imports ${to}: ${reason}`)
    if (to.includes('../backend/')) complain('what both need belongs to common')
    if (theirs.level < 0) continue
    const isApart = mine.room !== theirs.room || mine.dataFloor !== theirs.dataFloor
    if (theirs.level < mine.level) {
      complain(
        `${mine.folder} must not import ${theirs.folder} (${floors[theirs.level].job}): what needs it belongs there or above`,
      )
    } else if (mine.room === 'features' && theirs.room === 'features' && mine.domain !== theirs.domain)
      complain('move what two features need to shared, core or data')
    else if (
      theirs.room === 'features' &&
      mine.room !== 'features' &&
      to.split('/').length > 2 &&
      !/\/(routes|settingsSections|projectTabs|gearSources|onStart)$/.test(to)
    )
      complain(`use the front door features/${theirs.domain}`)
    if (isTypes(names)) continue // Types come from anywhere.
    if (
      mine.dataFloor &&
      order.indexOf(theirs.dataFloor) < order.indexOf(mine.dataFloor) &&
      theirs.dataFloor
    ) {
      complain(
        `${mine.dataFloor} must not import ${theirs.dataFloor}: ${advice[mine.dataFloor](mine.domain)}`,
      )
    }
    // Among folders of one floor a door could close a circle.
    const door = names && isApart && !isLate && doorTo(to, names, path)
    if (door) complain(`what ${door}/index.ts offers is imported from there`)
  }
}

for (const room of ['backend', 'common']) {
  for (const file of sourcesIn(room)) {
    const path = pathFrom(root, root, file)
    if (path.startsWith('backend/test/')) continue // They try what the application sends, with its own code.
    for (const { target } of importsOf(file)) {
      const to = pathFrom(root, file, target)
      if (to.startsWith('app/') || (room === 'common' && !to.startsWith('common/')))
        problems.push(`${path} imports ${to}: ${room} must not; what both sides need belongs to common`)
    }
  }
}

for (const problem of problems) console.error(problem)
process.exit(problems.length ? 1 : 0)
