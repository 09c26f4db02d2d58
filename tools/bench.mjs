// Runs every app/bench/*.ts, or those whose names are given, and prints what each measured beside its target.
import { readdirSync } from 'node:fs'
import { prepareBuiltApp } from './builtApp.mjs'

const { load, wanted } = await prepareBuiltApp()
let missed = 0
let broken = 0

const places = new Uint32Array(2 ** 21).map((_, index) => (index * 1_103_515_245 + 12_345) % 2 ** 21)
/** Walks to and fro through 8 MB, in milliseconds: on a quiet machine it always takes the same time. */
function timeWalk() {
  const times = Array.from({ length: 9 }, () => {
    const start = performance.now()
    let place = 0
    for (let step = 0; step < 300_000; step++) place = (places[place] + step) % places.length
    return performance.now() - start
  })
  return times.sort((one, other) => one - other)[4]
}
timeWalk() // only then compiled
const walks = [timeWalk()]

/** One that can't measure doesn't keep the others from it. */
async function measure(file) {
  try {
    const { run } = await load(`/bench/${file}`)
    return await run()
  } catch (error) {
    broken += 1
    console.error('  NOT MEASURED:', error)
    return []
  }
}

for (const file of readdirSync('app/bench')
  .filter((name) => name.endsWith('.ts'))
  .sort()) {
  if (wanted.length && !wanted.some((name) => file.startsWith(name))) continue
  console.log(`\n${file.replace('.ts', '')}`)
  for (const { name, value, unit, target } of await measure(file)) {
    const isMissed = target !== undefined && value > target
    if (isMissed) missed += 1
    const figure = `${Number(value.toPrecision(3))} ${unit}`
    console.log(
      `  ${name}: ${figure}${target === undefined ? '' : ` (target ${target} ${unit}${isMissed ? ', MISSED' : ''})`}`,
    )
  }
  walks.push(timeWalk())
}
console.log(`\n${missed ? `${missed} targets missed.` : 'No target missed.'}`)
const slowdown = Math.max(...walks) / Math.min(...walks)
if (missed && slowdown > 1.5)
  console.log(
    `This machine was up to ${slowdown.toFixed(1)} times slower at times: something else keeps it busy. Repeat on a quiet one what missed.`,
  )
if (broken) console.log(`${broken} files could not measure.`)
process.exit(broken ? 1 : 0)
