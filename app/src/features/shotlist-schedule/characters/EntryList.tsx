import { Plus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button, IconButton } from '@/shared/components'
import { generateId } from '@/shared/utils/generateId'

interface EntryListProps<Entry> {
  entries: readonly Entry[]
  /** What a new entry holds besides its id. */
  empty: Entry
  addLabel: string
  removeLabel: string
  onChange: (entries: Entry[]) => void
  /** The fields of one entry. */
  children: (entry: Entry, set: (fields: Partial<Entry>) => void) => ReactNode
}

/** A short list within a form, such as periods or notes. */
export function EntryList<Entry extends { id?: string }>({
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
        // Drafts of older versions may have entries without an id.
        <div key={entry.id ?? place} className="entry">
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
      <Button
        data-edits
        variant="quiet"
        size="sm"
        icon={Plus}
        // By its id two windows that add one each keep both.
        onClick={() => onChange([...entries, { ...empty, id: generateId() }])}
      >
        {addLabel}
      </Button>
    </>
  )
}
