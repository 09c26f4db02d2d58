import type { RecordKind } from '../../recordKind'
import { recordKinds } from '..'

const modules = import.meta.glob<RecordKind['read']>(['./*.ts', '!./index.ts', '!./*.test.ts'], {
  eager: true,
  import: 'default',
})

/**
 * Gives the largest kinds their `read`, from the file with the name of their key. Whatever reads stored or received data
 * calls this before; a first visit has none yet, and does without their code.
 */
export function installReaders(): void {
  for (const [file, read] of Object.entries(modules)) {
    const kind = recordKinds.get(file.slice('./'.length, -'.ts'.length))
    if (kind) kind.read = read
  }
}
