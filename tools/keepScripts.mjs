import { cpSync, existsSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'

const built = 'app/dist/assets'
const kept = 'app/earlier'
const week = 7 * 24 * 60 * 60 * 1000

/** Pages that are open during an update go on asking for their own scripts: the server finds them here. */
export function keepScripts(before) {
  if (!before) {
    // Whoever builds in one folder may do so all day: one older version is enough.
    if (!existsSync(built)) return
    rmSync(kept, { recursive: true, force: true })
    renameSync(built, kept)
    return
  }
  if (existsSync(join(before, kept)))
    cpSync(join(before, kept), kept, { recursive: true, preserveTimestamps: true })
  // These get the time of now: their week begins.
  cpSync(join(before, built), kept, { recursive: true, filter: (file) => !file.endsWith('.map') })
  for (const { parentPath, name } of readdirSync(kept, { recursive: true, withFileTypes: true })) {
    const file = join(parentPath, name)
    if (statSync(file).isFile() && statSync(file).mtimeMs < Date.now() - week) rmSync(file)
  }
}
