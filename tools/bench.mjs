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

const isMissed = ({ value, target }) => target !== undefined && value > target
const written = ({ value, unit }) => `${Number(value.toPrecision(3))} ${unit}`

const files = readdirSync('app/bench')
  .filter((file) => file.endsWith('.ts'))
  .filter((file) => !wanted.length || wanted.some((name) => file.startsWith(name)))
  .sort()
if (!files.length) {
  console.error(`No file of app/bench is named ${wanted.join(' or ')}.`)
  process.exit(1)
}
for (const file of files) {
  console.log(`\n${file.replace('.ts', '')}`)
  const figures = await measure(file)
  // Other work on the machine can spoil a figure. What is really too slow is so twice.
  const again = figures.some(isMissed) ? await measure(file) : []
  for (const figure of figures) {
    const second = isMissed(figure) ? again.find(({ name }) => name === figure.name) : undefined
    const misses = isMissed(second ?? figure)
    if (misses) missed += 1
    const told = second ? `${written(figure)}, then ${written(second)}` : written(figure)
    const target =
      figure.target === undefined
        ? ''
        : ` (target ${figure.target} ${figure.unit}${misses ? ', MISSED' : ''})`
    console.log(`  ${figure.name}: ${told}${target}`)
  }
  walks.push(timeWalk())
}
console.log(`\n${missed ? `${missed} targets missed.` : 'No target missed.'}`)
const slowdown = Math.max(...walks) / Math.min(...walks)
if (missed && slowdown > 1.5) {
  console.log(
    `This machine was up to ${slowdown.toFixed(1)} times slower at times: something else keeps it busy. Repeat on a quiet one what missed.`,
  )
}
if (broken) console.log(`${broken} files could not measure.`)
process.exit(broken ? 1 : 0)
