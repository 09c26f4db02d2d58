/*
 * Edits a list of rows whose fields are described by data, so that one component serves many kinds
 * of lists. RowsEditor holds no rows itself: each edit leaves as a function from the present rows
 * to the next ones, and the parent passes the result back in. EditorRow draws one row and picks
 * the control by the kind of each field. Rows are matched by id, so ids must be unique and must
 * stay the same while a row is edited.
 */
import { Plus } from 'lucide-react'
import { type CSSProperties, memo, useId, useState } from 'react'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  DeleteButton,
  Field,
  NumberInput,
  TextArea,
  TextField,
  TimeInput,
} from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import { generateId } from '@/shared/utils/generateId'
import './RowsEditor.css'

type Row = { id: string }

export interface RowField<T> {
  /**
   * The id is left out, because it identifies the row and must not be typed over.
   */
  name: Exclude<keyof T, 'id'> & string
  label: string
  kind?: 'text' | 'time' | 'number' | 'long' | 'flag'
  /** A column of the grid; a share of the rest when not given. */
  width?: string
  /** In a form the field is twice as wide as the others. */
  isWide?: boolean
  /** What the project knows already. */
  options?: readonly string[]
}

interface RowsEditorProps<T extends Row> {
  rows: readonly T[] | undefined
  fields: readonly RowField<T>[]
  addLabel: string
  /** Gets a change of the rows as they are then. `field` names what was typed, so that a word is one undo step. */
  onChange: (change: (rows: T[]) => T[], field?: string) => void
  /** Many fields: each row is a small form. */
  isForm?: boolean
  /** Rows that come from elsewhere: they stay where they are. */
  isFixed?: (row: T) => boolean
}

/** Rows to fill in, to add and to put in order. */
export function RowsEditor<T extends Row>({
  rows = [],
  fields,
  addLabel,
  onChange,
  isForm: isAlwaysForm = false,
  isFixed,
}: RowsEditorProps<T>) {
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Two texts beside each other would show only a word each on a phone.
  const isCramped = fields.length > 3 || fields.filter(({ width }) => !width).length > 1
  // On a phone, a time of fixed width with one text stays a grid, while two texts without a width,
  // or four fields of whatever width, turn into a form.
  const isForm = isAlwaysForm || (isPhone && isCramped)
  // The row added last, so that its first field can take the focus.
  const [newId, setNewId] = useState<string | null>(null)
  // Keeps the suggestion lists of two editors on one page apart, even when their fields have the
  // same name.
  const listId = useId()
  // The outer columns hold the grip and the delete button. Two fields, the first 90px wide and the
  // second without a width, give "20px 90px minmax(0, 1fr) 32px".
  const columns = `20px ${fields.map(({ width = 'minmax(0, 1fr)' }) => width).join(' ')} 32px`
  const add = () => {
    const id = generateId()
    setNewId(id)
    // A new row has nothing but its id, in spite of the cast, so whoever reads the rows must
    // expect each other field to be undefined.
    onChange((all) => [...all, { id } as T])
  }
  // Edits look for the id in the rows as they are at that moment. If the row has been removed
  // meanwhile, nothing matches and it does not come back. Typing passes "id:field" along, which
  // adding, removing and sorting do not.
  return (
    <div
      className={classNames('sheet-rows', isForm && 'is-form')}
      style={{ '--columns': columns } as CSSProperties}
    >
      {rows.length > 0 && !isForm && (
        <div className="sheet-row head muted" aria-hidden="true">
          <span />
          {fields.map(({ name, label }) => (
            <span key={name}>{label}</span>
          ))}
        </div>
      )}
      {fields.map(
        ({ name, options }) =>
          options && (
            <datalist key={name} id={`${listId}-${name}`}>
              {[...new Set(options)].filter(Boolean).map((option) => (
                <option key={option} value={option} />
              ))}
            </datalist>
          ),
      )}
      <SortableList items={rows} onReorder={(next) => onChange(() => next)}>
        {rows.map((row, index) => (
          <EditorRow
            key={row.id}
            row={row}
            position={index + 1}
            fields={fields as readonly RowField<Row>[]}
            listId={listId}
            isNew={row.id === newId}
            isForm={isForm}
            isFixed={isFixed?.(row) ?? false}
            onEdit={(name, value) =>
              onChange(
                (all) => all.map((other) => (other.id === row.id ? { ...other, [name]: value } : other)),
                `${row.id}:${name}`,
              )
            }
            onRemove={() => onChange((all) => all.filter((other) => other.id !== row.id))}
          />
        ))}
      </SortableList>
      <Button data-edits variant="quiet" icon={Plus} className="add" onClick={add}>
        {addLabel}
      </Button>
    </div>
  )
}

interface EditorRowProps {
  row: Row
  /**
   * Counted from 1, for the spoken labels of the fields and of the delete button.
   */
  position: number
  fields: readonly RowField<Row>[]
  /** Where the suggestions of the fields stand. */
  listId: string
  isNew: boolean
  isForm: boolean
  isFixed: boolean
  /**
   * Undefined means that the field is empty again.
   */
  onEdit: (name: string, value: string | number | boolean | undefined) => void
  onRemove: () => void
}

/**
 * Typing in one row gives all rows new handlers, so a plain memo would redraw the whole list. Rows
 * that were not edited keep their object, which makes comparing by identity enough; a row changed
 * in place would not be redrawn. The first label stands for the language, as it changes with the
 * translation. New suggestions need no redraw here, because their lists are rendered outside the
 * rows.
 */
const EditorRow = memo(
  function EditorRow({
    row,
    position,
    fields,
    listId,
    isNew,
    isForm,
    isFixed,
    onEdit,
    onRemove,
  }: EditorRowProps) {
    const { t } = useTranslation()
    const values = row as Record<string, unknown>
    return (
      <SortableItem id={row.id} isFixed={isFixed} className={classNames('sheet-row', isFixed && 'is-fixed')}>
        {({ listeners }) => (
          <>
            {isFixed ? <span /> : <Grip {...listeners} />}
            <div className="fields">
              {fields.map(({ name, label, kind = 'text', isWide, options }, index) => {
                const value = values[name]
                // A field never filled in, or one holding another type, shows as an empty text, so
                // the input stays controlled.
                const text = typeof value === 'string' ? value : ''
                // The heading of the grid is hidden from screen readers, so each field there
                // speaks for itself: "Name" in the second row becomes "Name 2".
                const labels = isForm ? { label } : { 'aria-label': `${label} ${position}` }
                const common = { ...labels, className: isWide ? 'is-wide' : undefined }
                if (kind === 'time') {
                  return (
                    <TimeInput key={name} {...common} value={text} onChange={(next) => onEdit(name, next)} />
                  )
                }
                // A flag taken back is stored as undefined, not false, so it equals one that was
                // never set.
                if (kind === 'flag') {
                  return (
                    <Checkbox
                      key={name}
                      checked={value === true}
                      {...(!isForm && { 'aria-label': labels['aria-label'] })}
                      onChange={(next) => onEdit(name, next || undefined)}
                    >
                      {label}
                    </Checkbox>
                  )
                }
                // Number('') would be 0, so an emptied field is caught first and stored as
                // undefined. A typed 0 remains a 0.
                if (kind === 'number') {
                  return (
                    <Field key={name} {...common}>
                      {(control) => (
                        <span className="ui-field">
                          <NumberInput
                            {...control}
                            min={0}
                            value={typeof value === 'number' ? value : ''}
                            onChange={({ target }) =>
                              onEdit(name, target.value === '' ? undefined : Number(target.value))
                            }
                          />
                        </span>
                      )}
                    </Field>
                  )
                }
                // Suggestions go to the one-line field only, as a textarea knows no `list`. The
                // focus for a new row is also set only here, so a row that begins with a time,
                // number or flag does not take it.
                const Text = kind === 'long' ? TextArea : TextField
                return (
                  <Text
                    key={name}
                    {...common}
                    {...(kind === 'long' ? { rows: 2 } : options && { list: `${listId}-${name}` })}
                    placeholder={isForm ? undefined : label}
                    value={text}
                    autoFocus={isNew && index === 0}
                    onChange={(next) => onEdit(name, next)}
                    autoComplete="off"
                  />
                )
              })}
            </div>
            {!isFixed && (
              <DeleteButton
                label={t('callSheet.rows.remove', 'Remove row {position}', { position })}
                size="sm"
                onDelete={onRemove}
              />
            )}
          </>
        )}
      </SortableItem>
    )
  },
  // The functions are new with every edit, but they change the rows as they are then.
  (before, after) =>
    before.row === after.row &&
    before.position === after.position &&
    before.isNew === after.isNew &&
    before.isForm === after.isForm &&
    before.isFixed === after.isFixed &&
    before.fields[0]?.label === after.fields[0]?.label,
)
