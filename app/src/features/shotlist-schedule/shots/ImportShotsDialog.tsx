/*
 * Takes shots from a spreadsheet file into a project in two steps: read and preview, then add. A
 * chosen file goes through useTableFile, which is handed the reader from useShotTable, and the
 * table that comes back feeds the preview, the notices and the column checkboxes. The names of new
 * scenes and unknown cast are worked out from its rows on each render, so they always belong to
 * the table in view. Only the primary button calls add, with that table and the own columns that
 * are still ticked.
 */
import { useState } from 'react'
import type { ShotTableRow } from '@/data/preproduction/shots/shotTable'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, FileUploader, Notice } from '@/shared/components'
import { useShotTable, useTableFile } from './useShotTable'
import './ImportShotsDialog.css'

/**
 * Limits the preview alone: of 62 rows it lists 50 and a line for the other 12, while add still
 * gets the whole table.
 */
const shownAtOnce = 50

/** "2/12" is scene 12 of the second episode. */
const sceneName = ({ episode, scene }: ShotTableRow) => (scene && episode ? `${episode}/${scene}` : scene)

/** Shows what a table holds, and adds its shots with the scenes that are missing. */
export default function ImportShotsDialog({
  projectId,
  onClose,
}: {
  projectId: string
  onClose: () => void
}) {
  const { t, tPlural } = useTranslation()
  const { add, fieldsOf, placesOf, read: readTable } = useShotTable(projectId)
  const { table, isUnreadable, read } = useTableFile(readTable)
  // Holds the columns that were unticked, not the kept ones, so the columns of a newly read table
  // start ticked without any syncing.
  const [left, setLeft] = useState<readonly string[]>([])
  // Until a file is read there is no table. The empty list then keeps the button disabled and
  // spares the lines below a check.
  const rows = table?.rows ?? []
  const { sceneOf } = placesOf(rows)
  // Rows that name a scene for which sceneOf finds nothing. The set merges repeats: three rows of
  // a missing 2/12 give one "2/12". Rows without a scene are skipped, as they ask for none.
  const newScenes = new Set(rows.flatMap((row) => (row.scene && !sceneOf(row) ? [sceneName(row)] : [])))
  // A name that many rows share is reported once.
  const unknownCast = [...new Set(rows.flatMap((row) => fieldsOf(row).unknownCast))]
  return (
    <Dialog
      isOpen
      width={560}
      title={t('preproduction.table.import', 'Import shots from a table')}
      description={t(
        'preproduction.table.importText',
        'A CSV file from a spreadsheet. Columns such as scene, shot, description, size, lens and duration are found by their headings, in English or German.',
      )}
      onClose={onClose}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            variant="primary"
            disabled={!rows.length}
            onClick={() => {
              if (table) {
                // With own columns Mood and VFX and VFX unticked, only Mood is passed on.
                add(
                  table,
                  table.ownColumns.filter((name) => !left.includes(name)),
                )
              }
              // Closes right after the call, as nothing here waits for a result of add.
              onClose()
            }}
          >
            {rows.length
              ? tPlural('preproduction.table.add', rows.length, {
                  one: 'Add {count} shot',
                  other: 'Add {count} shots',
                })
              : t('preproduction.table.addNone', 'Add')}
          </Button>
        </>
      }
    >
      <FileUploader
        accept=".csv,.tsv,.txt,text/csv,text/plain"
        hint={t('preproduction.table.hint', 'Save the table as CSV in your spreadsheet first.')}
        onFiles={([file]) => file && void read(file)}
      />
      {isUnreadable && (
        <Notice tone="error">
          {t('preproduction.table.unreadable', 'This file can’t be read. Choose another one.')}
        </Notice>
      )}
      {table && !rows.length && (
        <Notice tone="warning">{t('preproduction.table.empty', 'No shots found in this file.')}</Notice>
      )}
      {table?.isCut && (
        <Notice tone="warning">
          {t('preproduction.table.cut', 'The file is very long: only its first 5,000 rows are read.')}
        </Notice>
      )}
      {newScenes.size > 0 && (
        <p className="secondary">
          {t('preproduction.table.newScenes', 'New scenes: {scenes}', { scenes: [...newScenes].join(', ') })}
        </p>
      )}
      {unknownCast.length > 0 && (
        <Notice tone="warning">
          {t('preproduction.table.unknownCast', 'Not among the characters, and left out: {names}', {
            names: unknownCast.join(', '),
          })}
        </Notice>
      )}
      {table?.ownColumns.map((name) => (
        <Checkbox
          key={name}
          checked={!left.includes(name)}
          onChange={(isKept) => setLeft(isKept ? left.filter((other) => other !== name) : [...left, name])}
        >
          {t('preproduction.table.keepColumn', 'Keep “{column}” as a column of its own', { column: name })}
        </Checkbox>
      ))}
      {rows.length > 0 && (
        <ul className="shot-preview" role="status">
          {rows.slice(0, shownAtOnce).map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a file never change places
            <li key={index}>
              <b>{sceneName(row)}</b>
              <span className="clip">{row.text}</span>
              <small>{row.size}</small>
            </li>
          ))}
          {rows.length > shownAtOnce && (
            <li className="muted">
              {t('preproduction.table.more', 'and {count} more', { count: rows.length - shownAtOnce })}
            </li>
          )}
        </ul>
      )}
    </Dialog>
  )
}
