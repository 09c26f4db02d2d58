import { migratePayload } from '@/data/migrate'
import { type LeavingEdit, type StateChange, storedValue } from '@/data/persistence'
import type { AppState } from '@/types'

/** The page that is gone may have been of an older version, and loading completes what it had made itself. */
export function inPresentShape(edit: LeavingEdit, { version, migrations }: Partial<AppState>): LeavingEdit {
  const { change, before, sent } = edit
  if (change.kind === 'order') return edit
  const shaped = (value: unknown) =>
    value === undefined
      ? undefined
      : storedValue(
          migratePayload({ version, migrations, [change.key]: change.kind === 'record' ? [value] : value }),
          change,
        )
  return {
    change: { ...change, value: shaped(change.value) } as StateChange,
    before: shaped(before),
    sent: sent && shaped(sent),
  }
}
