// Runs every app/bench/*.ts, or those whose names are given, and prints what each measured beside its target.
import { readdirSync } from 'node:fs'
import { buildAll, ensureBrowser, ensurePackages, root } from './setup.mjs'

ensurePackages()
ensureBrowser()
if (!process.argv.includes('--no-build')) buildAll()
const wanted = process.argv.slice(2).filter((argument) => !argument.startsWith('--'))
const { createServer } = await import('vite')
const vite = await createServer({
  root: `${root}/app`,
  server: { middlewareMode: true, ws: false },
  appType: 'custom',
  logLevel: 'error',
})

let missed = 0
for (const file of readdirSync('app/bench')
  .filter((name) => name.endsWith('.ts'))
  .sort()) {
  if (wanted.length && !wanted.some((name) => file.startsWith(name))) continue
  console.log(`\n${file.replace('.ts', '')}`)
  const { run } = await vite.ssrLoadModule(`/bench/${file}`)
  for (const { name, value, unit, target } of await run()) {
    const isMissed = target !== undefined && value > target
    if (isMissed) missed += 1
    const figure = `${Number(value.toPrecision(3))} ${unit}`
    console.log(
      `  ${name}: ${figure}${target === undefined ? '' : ` (target ${target} ${unit}${isMissed ? ', MISSED' : ''})`}`,
    )
  }
}
await vite.close()
console.log(missed ? `\n${missed} targets missed.` : '\nAll targets met.')
process.exit(0)
