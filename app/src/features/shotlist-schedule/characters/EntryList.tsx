import { Plus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button, IconButton } from '@/shared/components'

interface EntryListProps<Entry> {
  entries: readonly Entry[]
  empty: Entry
  addLabel: string
  removeLabel: string
  onChange: (entries: Entry[]) => void
  /** The fields of one entry. */
  children: (entry: Entry, set: (fields: Partial<Entry>) => void) => ReactNode
}

/** A short list within a form, such as periods or notes. */
export function EntryList<Entry>({
  entries,
  empty,
  addLabel,
  removeLabel,
  onChange,
  children,
}: EntryListProps<Entry>) {
  return (
    <>
      {entries.map((entry, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: entries have no id, and keep their places while they are typed.
        <div key={place} className="entry">
          {children(entry, (fields) =>
            onChange(entries.map((other, index) => (index === place ? { ...other, ...fields } : other))),
          )}
          <IconButton
            data-edits
            icon={X}
            label={removeLabel}
            onClick={() => onChange(entries.filter((_, index) => index !== place))}
          />
        </div>
      ))}
      <Button data-edits variant="quiet" size="sm" icon={Plus} onClick={() => onChange([...entries, empty])}>
        {addLabel}
      </Button>
    </>
  )
}
