/*
 * Edits a tree of folders as a flat list of rows, each with its place in the tree. The tree
 * belongs to the caller: each edit builds a new one and hands it to onChange, and the rows follow
 * from what comes back. Held here are the row that Tab reaches and the one being renamed. The
 * order of steps matters wherever a row or field disappears, because the focus has to move while
 * its target is still on the page.
 */
import { Folder, FolderPlus, Plus, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { placeholders } from '@/data/folder-templates'
import type { FolderNode } from '@/data/records/folderTemplates'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { insertAtCaret } from '@/shared/utils/insertAtCaret'
import { isComposing } from '@/shared/utils/isComposing'
import { usePlaceholderWord } from './placeholderWords'
import { addInside, type EditorRow, type Place, placeKey, removeAt, renameAt, rowsOf } from './treeEdits'
import './TreeEditor.css'

interface TreeEditorProps {
  tree: readonly FolderNode[]
  onChange: (tree: FolderNode[]) => void
}

/** The folders of a template. Arrow keys go through them, Enter renames, Insert adds one inside, Delete removes. */
export function TreeEditor({ tree, onChange }: TreeEditorProps) {
  const { t } = useTranslation()
  const rows = rowsOf(tree)
  // Index into rows. That row has tabIndex 0 and the others -1, so Tab stops at the tree once and
  // the arrow keys do the rest.
  const [focused, setFocused] = useState(0)
  // The placeKey of the row whose name is a field now, or null.
  const [renamed, setRenamed] = useState<string | null>(null)
  const list = useRef<HTMLDivElement>(null)
  // Rows can vanish while focused stays: with focused at 4 and 3 rows left, this gives 2, so Tab
  // still finds a row. An empty tree gives -1, which matches none.
  const current = Math.min(focused, rows.length - 1)

  /** Before what has the focus goes away: the dialog would take it otherwise. */
  const focusRow = (index: number) => {
    setFocused(index)
    // Counts the rows on the page as they are now, so the index must fit the list before the next
    // render. An index past the end does nothing.
    list.current?.querySelectorAll<HTMLElement>('[role="treeitem"]')[index]?.focus()
  }
  // An empty place adds at the top level, which is what the button below the list does.
  const add = (inside: Place) => {
    const added = addInside(tree, inside, { name: t('dataManagement.editor.newFolder', 'Folder') })
    onChange(added.tree)
    // Searched in the new tree, since rows still describes the old one in this render.
    setFocused(rowsOf(added.tree).findIndex(({ place }) => placeKey(place) === placeKey(added.place)))
    // Opens the name field of the new folder at once.
    setRenamed(placeKey(added.place))
  }
  const remove = (place: Place, index: number) => {
    // With 5 rows of which the first folder and its contents take 3, 2 are left, so removing it
    // focuses row 3, the first that stays. Further down, the row before is never part of what
    // goes.
    const left = removeAt(tree, place)
    // Below the first one, the next that stays is as many rows on as go with it.
    focusRow(index > 0 ? index - 1 : rows.length - rowsOf(left).length)
    // The index that focusRow stored belongs to the old list: row 3 of the example is row 0 once
    // the others are gone.
    setFocused(Math.max(0, index - 1))
    onChange(left)
  }
  const handleKey = (event: KeyboardEvent, { place }: EditorRow, index: number) => {
    // Keys pressed on the buttons in a row bubble up to it; without this check, Enter on the
    // remove button would start a rename too.
    if (renamed !== null || event.target !== event.currentTarget) return
    // The arrows stop at the first and last row and don't wrap around.
    const actions: Record<string, () => void> = {
      ArrowDown: () => focusRow(Math.min(rows.length - 1, index + 1)),
      ArrowUp: () => focusRow(Math.max(0, index - 1)),
      Home: () => focusRow(0),
      End: () => focusRow(rows.length - 1),
      Enter: () => setRenamed(placeKey(place)),
      Delete: () => remove(place, index),
      Insert: () => add(place),
    }
    const action = actions[event.key]
    // Other keys, such as Tab, keep what the browser does with them.
    if (!action) return
    event.preventDefault()
    action()
  }
  return (
    <div className="tree-editor">
      <div ref={list} role="tree" aria-label={t('dataManagement.editor.folders', 'Folders')}>
        {rows.map((row, index) => {
          const { place, node } = row
          const key = placeKey(place)
          return (
            <div
              key={key}
              role="treeitem"
              aria-level={place.length}
              aria-label={node.name}
              tabIndex={index === current ? 0 : -1}
              style={{ '--depth': place.length - 1 } as React.CSSProperties}
              onFocus={(event) => event.target === event.currentTarget && setFocused(index)}
              onKeyDown={(event) => handleKey(event, row, index)}
            >
              <Folder />
              {renamed === key ? (
                <FolderNameField
                  name={node.name}
                  onDone={(name, hasFocus) => {
                    // After Enter or Escape the row takes the focus while the field still exists.
                    // If the focus left by itself, it stays where it went.
                    if (hasFocus) focusRow(index)
                    setRenamed(null)
                    // Null and an unchanged name leave the tree as it is, so no edit is reported.
                    if (name !== null && name !== node.name) onChange(renameAt(tree, place, name))
                  }}
                />
              ) : (
                <button type="button" tabIndex={-1} className="name clip" onClick={() => setRenamed(key)}>
                  <FolderName name={node.name} />
                </button>
              )}
              <IconButton
                size="sm"
                tabIndex={-1}
                icon={FolderPlus}
                label={t('dataManagement.editor.addInside', 'Add a folder in {name}', { name: node.name })}
                onClick={() => add(place)}
              />
              <IconButton
                size="sm"
                tabIndex={-1}
                icon={X}
                label={t('dataManagement.editor.remove', 'Remove {name}', { name: node.name })}
                onClick={() => remove(place, index)}
              />
            </div>
          )
        })}
      </div>
      <Button variant="quiet" icon={Plus} onClick={() => add([])}>
        {t('dataManagement.editor.add', 'Add folder')}
      </Button>
    </div>
  )
}

/** Placeholders in words, everything else as it is. */
function FolderName({ name }: { name: string }) {
  const wordOf = usePlaceholderWord()
  // The group in the pattern keeps the placeholders among the parts: "A_{{date}}" gives "A_",
  // "{{date}}" and an empty text.
  return name.split(/(\{\{.*?\}\})/).map((part, index) => {
    // Spaces inside the braces don't matter, so "{{ date }}" is found like "{{date}}". The test
    // for "{{" below keeps a plain "date" in a name from being taken for the placeholder.
    const known = placeholders.find((key) => part.replace(/[{}\s]/g, '') === key)
    return known && part.startsWith('{{') ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: parts of one text, which have no identity
      <i key={index}>{wordOf(known)}</i>
    ) : (
      part
    )
  })
}

interface FolderNameFieldProps {
  name: string
  /** Null when somebody gives up; without the focus they went elsewhere by themselves. */
  onDone: (name: string | null, hasFocus: boolean) => void
}

function FolderNameField({ name, onDone }: FolderNameFieldProps) {
  const { t } = useTranslation()
  const wordOf = usePlaceholderWord()
  // Typing stays in here; the tree changes once, when the field is finished.
  const [text, setText] = useState(name)
  const field = useRef<HTMLInputElement>(null)
  // Finishing moves the focus to the row, and that blurs this field and calls finish again.
  // Without this flag, Escape would give up the text and the blur would then save it.
  const isDone = useRef(false)
  useEffect(() => field.current?.select(), [])

  const finish = (result: string | null, hasFocus = false) => {
    if (isDone.current) return
    isDone.current = true
    // A blank name counts as giving up, so the folder keeps the one it has; " A " becomes "A".
    onDone(result?.trim() || null, hasFocus)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears when the focus leaves its field and buttons
    <span
      className="renaming"
      onBlur={({ currentTarget, relatedTarget }) => {
        // Going to a placeholder button stays inside the span and keeps the field open. Anywhere
        // else, or nowhere, takes the text over.
        if (!currentTarget.contains(relatedTarget)) finish(text)
      }}
    >
      <input
        ref={field}
        className="ui-field"
        aria-label={t('dataManagement.editor.name', 'Name of the folder')}
        value={text}
        onChange={({ target }) => setText(target.value)}
        onKeyDown={(event) => {
          // Enter also confirms a word in an input method, and that must not close the field.
          if ((event.key !== 'Enter' && event.key !== 'Escape') || isComposing(event)) return
          // Enter in a text field would otherwise submit a form around it.
          event.preventDefault()
          // Keeps both keys from the handlers of the row and of whatever surrounds the tree.
          event.stopPropagation()
          finish(event.key === 'Enter' ? text : null, true)
        }}
      />
      <span className="placeholders">
        {placeholders.map((key) => (
          <button
            key={key}
            type="button"
            onClick={() => setText(insertAtCaret(field.current, text, `{{${key}}}`))}
          >
            {wordOf(key)}
          </button>
        ))}
      </span>
    </span>
  )
}
