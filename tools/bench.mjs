// Runs every app/bench/*.ts, or those whose names are given, and prints what each measured beside its target.
import { readdirSync } from 'node:fs'
import { prepareBuiltApp } from './builtApp.mjs'

const { load, wanted } = await prepareBuiltApp()
let missed = 0
let broken = 0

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
}
console.log(`\n${missed ? `${missed} targets missed.` : 'No target missed.'}`)
if (broken) console.log(`${broken} files could not measure.`)
process.exit(broken ? 1 : 0)
