/*
 * Lays the shot groups out as one list and joins the ways to act on them: selection, events, drag,
 * clipboard, menu and bulk bar. All of these share one range selection and one set of shot
 * actions, so a shot chosen in one way is known to the others. Groups come ready from the parent,
 * and editing and frames go back to it through onEdit and onFrame. The visible columns become a
 * CSS variable on the outer element.
 */
import { type CSSProperties, useEffect, useMemo, useRef, useState } from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import { useRowVisits } from '@/shared/hooks/collab/useRowVisits'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import { AddShot } from './AddShot'
import { SceneHeader } from './SceneHeader'
import { ShotBulkBar } from './ShotBulkBar'
import { ShotMenu } from './ShotMenu'
import { ShotCard, ShotRow } from './ShotRow'
import { isAddLine, type ShotGroup, type ShotLine } from './shotGroups'
import { type BuiltInColumn, useShotList } from './shotList'
import { useShotActions } from './useShotActions'
import { useShotClipboard } from './useShotClipboard'
import { useShotDrag } from './useShotDrag'
import { useShotEvents } from './useShotEvents'
import './ShotGrid.css'

/**
 * Kept outside the component, so the list gets the same function on each render.
 */
const renderRow = (line: ShotLine) => (isAddLine(line) ? <AddShot line={line} /> : <ShotRow shot={line} />)
/**
 * Cards have no line for adding, so such a line renders nothing.
 */
const renderCard = (line: ShotLine) => (isAddLine(line) ? null : <ShotCard shot={line} />)

/**
 * The record type demands a width for each built-in column. Their order is set by the template
 * below, not here.
 */
const widths: Record<BuiltInColumn, string> = {
  frame: '84px',
  camera: '148px',
  cast: '110px',
  time: '64px',
  status: '92px',
}

interface ShotGridProps {
  groups: readonly ShotGroup[]
  onEdit: (ids: readonly string[]) => void
  onFrame: (id: string) => void
}

/** The shots of the chosen scenes, a row each. On phones they are cards. */
export function ShotGrid({ groups, onEdit, onFrame }: ShotGridProps) {
  const { t } = useTranslation()
  const { projectId, canEdit, columns, shown } = useShotList()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const list = useRef<GroupedListHandle>(null)
  const selection = useRangeSelection()
  const actions = useShotActions(projectId)
  const [menu, setMenu] = useState<{ id: string; anchor: HTMLElement } | null>(null)
  const focusRow = (id: string) => list.current?.focusRow(id)
  const events = useShotEvents({
    projectId,
    groups,
    selection,
    actions,
    onEdit,
    onFrame,
    // Without the right to edit, the menu never opens.
    onMenu: (id, anchor) => canEdit && setMenu({ id, anchor }),
    focusRow,
  })
  // Focus waits for the next frame, so that React has had time to put the row in its new place.
  const startDrag = useShotDrag(projectId, groups, selection.selectedIdSet, (ids, target) => {
    actions.move(ids, target)
    const [first] = ids
    // The moved row takes the keys, such as those that take the move back.
    if (first) requestAnimationFrame(() => focusRow(first))
  })
  // A row within the selection stands for the whole selection, any other for itself alone. With A
  // and B selected, acting on A takes both and acting on C only C. The menu follows the same rule.
  const cutIds = useShotClipboard(
    projectId,
    groups,
    (id) => (selection.selectedIdSet.has(id) ? selection.selectedIds : [id]),
    actions,
    focusRow,
  )
  const visits = useRowVisits(entityIds.shot)
  const { setVisibleOrder } = selection
  // Ranges need the shots in the order of the screen, across groups. It takes shots and not lines,
  // so the lines for adding can't be selected.
  useEffect(() => setVisibleOrder(groups.flatMap(({ shots }) => shots)), [groups, setVisibleOrder])

  // Rebuilt only when the groups change, so selecting or opening the menu leaves the headers as
  // they are.
  const rows = useMemo(
    () =>
      groups.map((group, index) => ({
        id: group.id,
        header: (
          <div data-scene-group={group.id} className={index ? undefined : 'is-first'}>
            <SceneHeader group={group} />
          </div>
        ),
        rows: group.lines,
      })),
    [groups],
  )
  const own = columns.map(() => '120px')
  // Tracks from left to right. Hidden columns come out as false and are filtered, so they leave no
  // gap. With frame, status and one own column this gives 22px 40px 84px minmax(160px, 1fr) 120px
  // 92px.
  const template = [
    '22px 40px',
    shown.has('frame') && widths.frame,
    'minmax(160px, 1fr)',
    shown.has('camera') && widths.camera,
    shown.has('cast') && widths.cast,
    ...own,
    shown.has('time') && widths.time,
    shown.has('status') && widths.status,
  ].filter(Boolean)
  const ids = selection.selectedIds
  const clear = selection.clearSelection
  // Dragging and the bulk bar are for editors only: others get no pointer handler and an empty
  // list of ids. Later spreads win, so a handler named in both events and visits would come from
  // visits alone.
  return (
    <div
      className="ui-card shot-grid"
      style={{ '--shot-columns': template.join(' ') } as CSSProperties}
      onPointerDown={canEdit ? startDrag : undefined}
      {...events}
      {...visits}
    >
      <GroupedList
        ref={list}
        label={t('preproduction.shots.title', 'Shot List')}
        groups={rows}
        renderRow={isPhone ? renderCard : renderRow}
        rowHeight={isPhone ? 85 : 61}
        isExact
        headerHeight={48}
        selectedIds={selection.selectedIdSet}
        rowClassName={(line) => (cutIds.has(line.id) ? 'is-cut' : undefined)}
      />
      <ShotMenu
        menu={menu}
        chosen={menu && ids.includes(menu.id) ? ids : menu ? [menu.id] : []}
        actions={actions}
        onEdit={onEdit}
        onFrame={onFrame}
        onClose={() => setMenu(null)}
        focusRow={focusRow}
      />
      <ShotBulkBar ids={canEdit ? ids : []} actions={actions} onEdit={onEdit} onClear={clear} />
    </div>
  )
}
