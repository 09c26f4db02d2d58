import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button, DeleteButton } from '@/shared/components'
import { generateId } from '@/shared/utils/generateId'
import './FormSection.css'
import './EntryList.css'

interface Entry {
  id?: string
}

interface EntryListProps<T extends Entry> {
  label: string
  /** The text of a list without entries. */
  empty: string
  addLabel: string
  entries: readonly T[] | undefined
  onChange: (entries: T[]) => void
  /** What a new entry holds besides its id. */
  newEntry?: () => Partial<T>
  /** Names what the delete button removes. */
  deleteLabel: (entry: T, position: number) => string
  /** The fields of one entry; `change` merges what they changed. */
  children: (entry: T, change: (fields: Partial<T>) => void) => ReactNode
}

/** Entries of one kind, each with a few fields. */
export function EntryList<T extends Entry>({
  label,
  empty,
  addLabel,
  entries = [],
  onChange,
  newEntry,
  deleteLabel,
  children,
}: EntryListProps<T>) {
  return (
    <fieldset className="req-list">
      <legend className="sr-only">{label}</legend>
      {entries.length === 0 && <p className="muted">{empty}</p>}
      {entries.length > 0 && (
        <ul>
          {entries.map((entry, index) => (
            // Entries of older projects may have no id.
            <li key={entry.id ?? index}>
              <div className="req-fields">
                {children(entry, (fields) => onChange(entries.with(index, { ...entry, ...fields })))}
              </div>
              <DeleteButton
                label={deleteLabel(entry, index)}
                onDelete={() => onChange(entries.toSpliced(index, 1))}
              />
            </li>
          ))}
        </ul>
      )}
      <Button
        data-edits
        className="req-add"
        icon={Plus}
        onClick={() => onChange([...entries, { ...newEntry?.(), id: generateId() } as T])}
      >
        {addLabel}
      </Button>
    </fieldset>
  )
}
