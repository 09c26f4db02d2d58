// Runs every app/bench/*.ts, or those whose names are given, and prints what each measured beside its target.
import { readdirSync } from 'node:fs'
import { prepareBuiltApp } from './builtApp.mjs'

const { load, wanted } = await prepareBuiltApp()
let missed = 0
for (const file of readdirSync('app/bench')
  .filter((name) => name.endsWith('.ts'))
  .sort()) {
  if (wanted.length && !wanted.some((name) => file.startsWith(name))) continue
  console.log(`\n${file.replace('.ts', '')}`)
  const { run } = await load(`/bench/${file}`)
  for (const { name, value, unit, target } of await run()) {
    const isMissed = target !== undefined && value > target
    if (isMissed) missed += 1
    const figure = `${Number(value.toPrecision(3))} ${unit}`
    console.log(
      `  ${name}: ${figure}${target === undefined ? '' : ` (target ${target} ${unit}${isMissed ? ', MISSED' : ''})`}`,
    )
  }
}
console.log(missed ? `\n${missed} targets missed.` : '\nAll targets met.')
process.exit(0)
