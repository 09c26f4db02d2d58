/*
 * Shows the takes of a project by day, with filters, exports and a form, and lets those who can
 * edit log further ones. The stored rows are filtered and then grouped for display, while doubled
 * takes, the latest take and the values for the next one come from all rows, whatever the filter
 * hides. Logged and duplicated takes both pass through `show`, which marks them as new, unfolds
 * their day and adapts the filter. The form depends on `edited`: a row, `next` for a new take, or
 * null while it is closed.
 */
import { Columns3, Copy, FileSpreadsheet, Pencil, Plus, Trash2 } from 'lucide-react'
import { useCallback, useEffect, useMemo, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { takeDayNow } from '@/core/data-management'
import { updateProject, useProject } from '@/core/projects'
import {
  collectCameraLogSuggestions,
  defaultCameraLogRow,
  filterCameraLogs,
  findDoubledTakes,
  groupCameraLogsByDate,
  keepInView,
  latestTake,
  noCameraLogFilter,
  resolveCameraLogColumns,
} from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, EmptyState } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { Project } from '@/types'
import { cameraLettersOf } from './cameras'
import { DayOfTakes } from './DayOfTakes'
import { NextTake } from './NextTake'
import { TakeDialog } from './TakeDialog'
import { TakeFilters } from './TakeFilters'
import { useCameraLogFiles } from './useCameraLogFiles'
import { type TakeValues, useCameraLogs } from './useCameraLogs'
import './CameraLogsTab.css'

const ColumnsDialog = lazyWithRetry(() => import('./ColumnsDialog'), { componentName: 'ColumnsDialog' })

/**
 * In milliseconds, how long a new take stays marked.
 */
const tintTime = 3000

/**
 * One array for all projects without takes. A fresh `[]` in each render would count as changed
 * rows and make every memo that depends on them run again.
 */
const noRows: CameraLogRow[] = []

/**
 * The hooks of `CameraLogs` need a project, and hooks cannot be skipped halfway through a
 * component. The check therefore sits out here.
 */
export default function CameraLogsTab({ projectId }: ProjectTabProps) {
  const project = useProject(projectId)
  return project ? <CameraLogs project={project} /> : null
}

/** The camera report of a project, take by take. */
function CameraLogs({ project }: { project: Project }) {
  const { t, locale } = useTranslation()
  const { id: projectId, cameraLogs: rows = noRows, cameraLogView } = project
  const logs = useCameraLogs(projectId)
  const { canEdit } = useProjectAccess(projectId)
  const files = useCameraLogFiles(projectId)
  // Each assistant logs their own camera, also while takes of the other one arrive.
  const [ownCamera, setOwnCamera] = usePersistedState<string | null>(`cameraLogs.${projectId}`, null)
  const [edited, setEdited] = useState<CameraLogRow | 'next' | null>(null)
  // A new take has no row to look up, so `next` goes in as null. `editedRow` then stays empty,
  // which is how the form below tells logging from editing.
  const { record: editedRow, isGone } = useOpenRecord(rows, edited === 'next' ? null : edited)
  const [menu, setMenu] = useState<{ row: CameraLogRow; button: Element } | null>(null)
  const [newId, setNewId] = useState<string | null>(null)
  // Has an entry only for days that were folded by hand or got a new take. The others follow the
  // default: the first day is open, and with a filter on, all are.
  const [folds, setFolds] = useState<Readonly<Record<string, boolean>>>({})

  const [filter, setFilter] = useState(noCameraLogFilter)
  const [isChoosingColumns, setIsChoosingColumns] = useState(false)

  const shown = useMemo(() => filterCameraLogs(rows, filter, locale), [rows, filter, locale])
  // Compares the arrays themselves, not their content. It relies on `filterCameraLogs` returning
  // `rows` itself when nothing is filtered; a copy would count as a filter and open every day.
  const isFiltered = shown !== rows
  const doubled = useMemo(() => findDoubledTakes(rows), [rows])
  const days = useMemo(() => groupCameraLogsByDate(shown), [shown])
  const columns = useMemo(() => resolveCameraLogColumns(cameraLogView), [cameraLogView])
  const letters = cameraLettersOf(project)
  // The camera picked here wins, then that of the latest take, then the first letter of the
  // project. `||` also passes over a latest take whose camera is empty.
  const camera = ownCamera ?? (latestTake(rows)?.camera || letters[0])

  // Runs after the render, when the new take is in the document, and `nearest` leaves the page
  // still if it is already in view. A further take within the three seconds clears the old timer,
  // so it gets its full time.
  useEffect(() => {
    if (!newId) return
    document
      .querySelector('.take-card.is-new, .take-table tr[aria-current]')
      ?.scrollIntoView({ block: 'nearest' })
    const timer = setTimeout(() => setNewId(null), tintTime)
    return () => clearTimeout(timer)
  }, [newId])

  // A function and not a value, so that the day is asked for again at the press. A page left open
  // overnight would otherwise log under the day of its last render.
  const nextTake = () => ({ ...defaultCameraLogRow(rows, { camera }), date: takeDayNow(projectId) })
  const show = (row: CameraLogRow) => {
    setNewId(row.id)
    // Who logs with today's takes in view exports these at wrap.
    setFilter((current) => keepInView(row, current, locale))
    setFolds((current) => ({ ...current, [row.date ?? '']: true }))
  }
  // The camera of the logged take becomes the picked one: after a take on B, the next one offered
  // is on B too. An empty camera is stored as null, which brings back the fallback above.
  const log = (values: TakeValues) => {
    show(logs.log(values))
    setOwnCamera(values.camera || null)
  }
  const openRow = useCallback((row: CameraLogRow) => setEdited(row), [])
  const openMenu = useCallback((row: CameraLogRow, button: Element) => setMenu({ row, button }), [])
  const chosen = menu?.row
  // The report gets the takes in view together with the filter that chose them. Without any takes
  // there is nothing to export, so null is passed.
  usePageExport({
    paper: rows.length
      ? { label: t('cameraLogs.exportPdf', 'Export camera report'), make: () => files.savePdf(shown, filter) }
      : null,
  })

  return (
    <TabPage
      title={t('cameraLogs.title', 'Camera Logs')}
      views={
        rows.length > 0 && (
          <TakeFilters {...{ filter, letters, rows }} today={takeDayNow(projectId)} onChange={setFilter} />
        )
      }
      more={
        rows.length > 0
          ? [
              canEdit && {
                label: t('cameraLogs.configure.title', 'Configure columns'),
                icon: Columns3,
                onSelect: () => setIsChoosingColumns(true),
              },
              {
                label: t('cameraLogs.exportCsv', 'Export as a table (CSV)'),
                icon: FileSpreadsheet,
                // As with the report, only the takes in view are handed over.
                onSelect: () => void files.saveTable(shown, filter),
              },
            ]
          : undefined
      }
    >
      {rows.length ? (
        <div className="camera-logs">
          {!shown.length && (
            <EmptyState
              illustration="search"
              title={t('cameraLogs.filter.none', 'No take fits')}
              action={{
                label: t('cameraLogs.filter.all', 'Show all takes'),
                onClick: () => setFilter(noCameraLogFilter),
              }}
            />
          )}
          <div className="ui-card" hidden={!shown.length}>
            {days.map((day, index) => (
              <DayOfTakes
                key={day.date}
                day={day}
                columns={columns}
                isOpen={folds[day.date] ?? (index === 0 || isFiltered)}
                onToggle={(open) => setFolds((current) => ({ ...current, [day.date]: open }))}
                newId={newId}
                doubled={doubled}
                canEdit={canEdit}
                onOpen={openRow}
                onCircle={logs.circle}
                onMenu={openMenu}
              />
            ))}
          </div>
          {canEdit && (
            <NextTake
              next={nextTake()}
              latestId={latestTake(rows, camera)?.id}
              letters={letters}
              onCamera={setOwnCamera}
              // The first take of a camera has no set-up to go on with.
              onLog={() => (latestTake(rows, camera) ? log(nextTake()) : setEdited('next'))}
              onChange={() => setEdited('next')}
            />
          )}
        </div>
      ) : (
        <EmptyState
          isOfRecords
          illustration="list"
          title={t('cameraLogs.empty.title', 'No takes yet')}
          {...(canEdit && {
            description: t(
              'cameraLogs.empty.text',
              'Log the first take with its scene, lens and roll. Every further one takes a single press, also offline.',
            ),
            action: {
              label: t('cameraLogs.empty.action', 'Log first take'),
              icon: Plus,
              // With no take to go on from, the first one is filled in by hand.
              onClick: () => setEdited('next'),
            },
          })}
        />
      )}
      <AnchoredMenu
        anchor={menu?.button ?? null}
        align="end"
        isSheetOnPhones
        onClose={() => setMenu(null)}
        items={
          chosen
            ? [
                { label: t('cameraLogs.edit', 'Edit take'), icon: Pencil, onSelect: () => setEdited(chosen) },
                {
                  label: t('cameraLogs.duplicate', 'Duplicate for next take'),
                  icon: Copy,
                  // Marked and unfolded like a logged take, but the picked camera stays: whoever
                  // has picked A and duplicates a take of B goes on with A.
                  onSelect: () => show(logs.repeat(chosen)),
                },
                {
                  label: t('cameraLogs.delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  asksFirst: true,
                  onSelect: () => logs.remove(chosen),
                },
              ]
            : []
        }
      />
      {isChoosingColumns && (
        <DialogOnDemand onClose={() => setIsChoosingColumns(false)}>
          <ColumnsDialog
            columns={columns}
            onChange={(view) =>
              updateProject(projectId, (current) => ({ ...current, cameraLogView: view }), {
                skipHistory: true,
              })
            }
            onClose={() => setIsChoosingColumns(false)}
          />
        </DialogOnDemand>
      )}
      {edited && (
        <TakeDialog
          isNew={!editedRow}
          isGone={isGone}
          canEdit={canEdit}
          initial={editedRow ?? nextTake()}
          letters={letters}
          suggestions={collectCameraLogSuggestions(project, rows)}
          onSave={(changes, whole) =>
            editedRow ? logs.edit(editedRow.id, changes, { ...editedRow, ...whole }) : log(whole)
          }
          onClose={() => setEdited(null)}
        />
      )}
    </TabPage>
  )
}
