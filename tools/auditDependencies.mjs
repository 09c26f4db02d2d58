// Fails on known holes in packages, but for those in knownHoles.json: {"advisory": "GHSA-…", "reason", "reviewBy": day}.
// `npm run audit:deps FILE` reads an answer of `npm audit --json` that somebody has kept.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'

const given = process.argv[2] && resolve(process.argv[2])
const { root } = await import('./setup.mjs')
const today = new Date().toISOString().slice(0, 10)

function stop(text) {
  console.error(text)
  process.exit(1)
}

function ask() {
  if (given) return existsSync(given) ? readFileSync(given, 'utf8') : stop(`There is no file at ${given}.`)
  // Where npm is set to stay offline, it would ask nobody and name no holes. It ends with an error also where it has
  // found something.
  const args = ['audit', '--json', '--no-offline']
  return spawnSync('npm', args, { encoding: 'utf8', shell: process.platform === 'win32' }).stdout
}

function read(answer) {
  try {
    return JSON.parse(answer)
  } catch {
    return null
  }
}

const answer = read(ask())
const packages = answer?.vulnerabilities
if (!packages || answer.error)
  stop(
    `Nobody has looked: the registry gave no answer about holes. ${answer?.error?.summary || answer?.message || ''}`,
  )

/** Packages that only contain one with a hole name that one, in place of the hole. */
const holes = new Map()
for (const { name, via, fixAvailable } of Object.values(packages))
  for (const hole of via)
    if (typeof hole === 'object') {
      const advisory = /GHSA-[\w-]+/i.exec(hole.url ?? '')?.[0] ?? String(hole.source)
      holes.set(`${advisory} ${name}`, { ...hole, advisory, name, fixAvailable })
    }

const accepted = JSON.parse(readFileSync(join(root, 'tools/knownHoles.json'), 'utf8'))
const isDay = (text) => /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))
for (const { advisory, reason, reviewBy } of accepted)
  if (!advisory || !reason?.trim() || !isDay(reviewBy))
    stop(
      `tools/knownHoles.json: ${advisory || 'a row'} needs its advisory, a reason, and the day of "reviewBy".`,
    )

const found = [...holes.values()].map((hole) => {
  const known = accepted.find(({ advisory }) => advisory.toLowerCase() === hole.advisory.toLowerCase())
  return { ...hole, known, isOpen: !known || known.reviewBy < today }
})
for (const { name, range, severity, title, advisory, fixAvailable, known, isOpen } of found) {
  console.log(`${isOpen ? 'HOLE' : 'known'}  ${name} ${range} (${severity}): ${title} [${advisory}]`)
  if (known)
    console.log(
      `       ${known.reason} ${isOpen ? 'Was to be looked at' : 'Look again'} by ${known.reviewBy}.`,
    )
  if (isOpen && fixAvailable) console.log('       A version without it is there.')
}
const open = found.filter(({ isOpen }) => isOpen)
if (open.length) stop(`\n${open.length} of ${found.length} known holes are open.`)
console.log(found.length ? 'All known holes have a reason.' : 'No known holes.')
