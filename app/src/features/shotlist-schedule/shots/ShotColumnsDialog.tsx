/*
 * Edits the column setup of a project: which built-in columns are hidden, and the project's own
 * columns with their names. Switches, renames and removals go through write into the project at
 * once, so there is nothing to save at the end. The one thing held back is the name of a new
 * column, which stays in local state until add stores it, and leaving asks about it if it is still
 * there.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { updateProject, useProject } from '@/core/projects'
import type { ShotListSetup } from '@/data/records/project-sections/shotList'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Dialog, IconButton, TextField, ToggleSwitch } from '@/shared/components'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { generateId } from '@/shared/utils/generateId'
import { type BuiltInColumn, builtInColumns, hiddenColumnsOf } from './shotList'
import './ShotColumnsDialog.css'

/**
 * The default branch serves the status column. A further built-in column needs a case of its own,
 * or it would be labelled as the status without a type error.
 */
function columnName(t: Translate, column: BuiltInColumn): string {
  switch (column) {
    case 'frame':
      return t('preproduction.frames.title', 'Storyboard')
    case 'camera':
      return t('preproduction.columns.camera', 'Camera and lens')
    case 'cast':
      return t('preproduction.shot.cast', 'Cast')
    case 'time':
      return t('preproduction.shot.duration', 'Duration')
    default:
      return t('preproduction.shots.status', 'Status')
  }
}

/** Which columns the shots of a project have, with those that only it needs. */
export default function ShotColumnsDialog({
  projectId,
  onClose,
}: {
  projectId: string
  onClose: () => void
}) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const [name, setName] = useState('')
  const hidden = hiddenColumnsOf(project)
  const columns = project?.shotList?.columns ?? []
  // Merges into the setup as it is at the time of the update, so a change of hidden leaves columns
  // alone and the other way round. Within each key the list is replaced whole, so callers pass the
  // complete new list.
  const write = (change: ShotListSetup) =>
    updateProject(projectId, (current) => ({ ...current, shotList: { ...current.shotList, ...change } }), {
      actionDescription: t('preproduction.columns.title', 'Columns'),
    })
  // A blank name adds nothing. The id is generated because shots keep their values under it, so a
  // later rename doesn't part them from their column. Emptying the field afterwards also means
  // that leaving no longer asks.
  const add = () => {
    if (!name.trim()) return
    write({ columns: [...columns, { id: generateId(), name: name.trim() }] })
    setName('')
  }
  // Only a typed but not yet added name counts as a change, since the rest is already written.
  const { leave, question } = useAskBeforeLeaving({
    isChanged: name.trim() !== '',
    onClose,
  })
  // Submitting depends on the new name: with "Mood" typed it adds the column and stays open, with
  // a blank field it leaves. The Done button goes through leave as well, so a typed name isn't
  // dropped without asking.
  return (
    <Dialog
      isOpen
      isDraft
      width={420}
      title={t('preproduction.columns.title', 'Columns')}
      onClose={() => leave()}
      onSubmit={() => (name.trim() ? add() : leave())}
      actions={
        <Button variant="primary" onClick={() => leave()}>
          {t('preproduction.columns.done', 'Done')}
        </Button>
      }
    >
      <ul className="shot-columns">
        {builtInColumns.map((column) => (
          <li key={column}>
            <ToggleSwitch
              label={columnName(t, column)}
              checked={!hidden.includes(column)}
              onChange={() =>
                write({
                  hidden: hidden.includes(column)
                    ? hidden.filter((other) => other !== column)
                    : [...hidden, column],
                })
              }
            />
          </li>
        ))}
        {columns.map((column) => (
          <li key={column.id}>
            <TextField
              className="grow"
              aria-label={t('preproduction.columns.name', 'Name of the column')}
              value={column.name}
              onChange={(text) =>
                write({
                  columns: columns.map((other) => (other === column ? { ...column, name: text } : other)),
                })
              }
            />
            <IconButton
              icon={X}
              label={t('preproduction.columns.remove', 'Remove column {name}', { name: column.name })}
              onClick={() => write({ columns: columns.filter((other) => other !== column) })}
            />
          </li>
        ))}
        <li>
          <TextField
            className="grow"
            label={t('preproduction.columns.new', 'New column')}
            placeholder={t('preproduction.columns.example', 'Mood, frame rate, VFX')}
            autoComplete="off"
            value={name}
            onChange={setName}
          />
          <IconButton icon={Plus} label={t('preproduction.columns.add', 'Add column')} onClick={add} />
        </li>
      </ul>
      {question}
    </Dialog>
  )
}
