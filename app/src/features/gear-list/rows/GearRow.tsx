/*
 * Draws one item of the gear list. GearRow finds it by id and hands it to TrackedRow if it has a
 * `_ttSyncKey`, otherwise to RowContent, with the components of its owned gear and its alternative
 * below. RowContent joins the item with the state of the view, the change since the last export,
 * the field lock and the look of its providers. The buttons it draws have no click handlers of
 * their own: `data-part` tells which part of the row was pressed.
 */
import { TriangleAlert } from 'lucide-react'
import { Fragment, memo, use, useContext } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { gearItemOf } from '@/core/projects'
import { useAppState } from '@/core/state'
import { removeTrackedGear, renameTrackedGear, takeBackDays } from '@/core/time-tracking'
import { isMine } from '@/data/auth'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { issueText } from '@/data/devices'
import { camerasOf, detailsOf, neededQuantity, ownedIdOf } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { cameraClass, Provider, Status, StatusMark } from '@/shared/components'
import { WhoIsAt } from '@/shared/components/collab/WhoIsAt'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { showToast } from '@/shared/services/showToast'
import { classNames } from '@/shared/utils/classNames'
import { formatQuantity } from '@/shared/utils/quantity'
import type { GearItem } from '@/types'
import { useGearList, useGearListView, useHolder } from '../gearListView'
import { statusLevels, statusName } from '../gearWords'
import { type ProviderLook, useProviderLook } from '../providers/providerLook'
import { AlternativeItemRow } from './AlternativeItemRow'
import { CommentCount } from './CommentCount'
import { ComponentSubList } from './ComponentSubList'
import { CommentCountsContext } from './commentCounts'
import { RowFields } from './RowFields'
import { type RowChange, useRowChange } from './rowChange'
import { TimeTrackingGearRow } from './TimeTrackingGearRow'
import './GearRow.css'

interface GearRowProps {
  itemId: string
  categoryId: string
}

/**
 * One line of the gear list. It reads its own item, so that an edit renders this row alone. Dozens of them appear
 * in one frame while somebody scrolls: the parts are functions instead of components, and listen as little as they can.
 */
export const GearRow = memo(function GearRow({ itemId, categoryId }: GearRowProps) {
  const { holder } = useGearList()
  const item = useHolder((project) => gearItemOf(project, itemId))
  const { t } = useTranslation()
  // The id may find no item any more. The check stands after the hooks, because React needs them
  // to run in the same order on each render.
  if (!item) return null
  // A tracked item leaves before the rest: its renaming and removal go to the timesheet by sync
  // key, not through RowContent.
  if (item._ttSyncKey) return <TrackedRow projectId={holder.id} item={item} t={t} />
  // Components is mounted only where there is an id, so rows without owned gear don't subscribe to
  // the app state for it.
  const ownedId = ownedIdOf(item)
  return (
    <>
      <RowContent item={item} categoryId={categoryId} t={t} />
      {ownedId && <Components ownedId={ownedId} name={item.name} t={t} />}
      {item.alternativeName && <AlternativeItemRow item={item} />}
    </>
  )
})

/** Changes reach the days of the timesheet that it comes from; those of colleagues are not here. */
function TrackedRow({ projectId, item, t }: { projectId: string; item: GearItem; t: Translate }) {
  const isReadOnly = use(ReadOnly)
  const kept = t('gearSync.kept', 'Days that were handed in stay as they are')
  // Returns false as soon as `isKept` reports days that stay as they are, so that the row can tell
  // this from a name that was taken over.
  const rename = (syncKey: string, text: string) => {
    const { isKept } = renameTrackedGear(projectId, syncKey, text)
    if (isKept) showToast({ message: kept })
    return !isKept
  }
  const remove = (syncKey: string) => {
    const { changes, isKept } = removeTrackedGear(projectId, syncKey)
    // Undo depends on `changes`, not on `isKept`: if some days were changed and others kept, the
    // toast says that days were kept and still offers to take the changes back. Without changes
    // there is nothing to undo, so the action is left out.
    showToast({
      message: isKept
        ? kept
        : t('gearSync.removed', '{name} removed from the timesheet', { name: item.name }),
      ...(changes.length > 0 && {
        action: { label: t('actions.undo', 'Undo'), onClick: () => takeBackDays(changes) },
      }),
    })
  }
  return (
    <TimeTrackingGearRow
      item={item}
      // The members of a set are named where the set is kept.
      readOnly={isReadOnly || !isMine(item._ttOwner) || !!item._ttMemberId}
      onRename={rename}
      onDelete={remove}
      t={t}
    />
  )
}

/** The parts of the owned gear that supplies the row. */
function Components({ ownedId, name, t }: { ownedId: string; name: string; t: Translate }) {
  // Selects the stored array itself. A selector that built a new one would look changed at each
  // update of the state.
  const components = useAppState(({ ownedGear }) => ownedGear.find(({ id }) => id === ownedId)?.components)
  return Array.isArray(components) ? <ComponentSubList components={components} itemName={name} t={t} /> : null
}

function RowContent({ item, categoryId, t }: { item: GearItem; categoryId: string; t: Translate }) {
  // One subscription serves four values. The selector builds a new array at each call, so
  // useShallow compares the entries; without it, any change of the view would render this row. The
  // values are narrowed to this item for the same reason: while another row is edited, `editing`
  // stays null here and nothing is drawn again.
  const [editing, isArmed, isLinked, warning] = useGearListView(
    useShallow((view) => [
      view.editing?.itemId === item.id ? view.editing : null,
      view.armedId === item.id,
      view.highlightedItemId === item.id,
      view.issues.find(({ sourceItem }) => sourceItem.id === item.id),
    ]),
  )
  const isReadOnly = use(ReadOnly)
  const lock = useFieldLock(entityIds.gearItem(item.id))
  const look = useProviderLook()
  const change = useRowChange(item, categoryId)
  const comments = useContext(CommentCountsContext).get(item.id)
  // An item without a status counts as needed, in the class name as well as in the status button.
  const status = item.status ?? 'needed'
  const cameras = camerasOf(item)
  const isSupplied = !!item.providerAssignments?.length
  // Status and type of change become class names as they are, so a renamed value changes the class
  // too.
  const className = classNames(
    'gear-row',
    status,
    change?.type,
    editing && 'is-edited',
    isArmed && 'is-armed',
    isLinked && 'is-linked',
  )
  // The buttons stay out of the tab order, or each row would add several stops. Read-only disables
  // cameras, provider and status but not the row's menu. During an edit RowFields takes the place
  // of quantity and name, and an armed row shows the question about deleting where its providers
  // stood.
  return (
    <>
      <WhoIsAt {...lock} />
      <div id={`item-row-${item.id}`} className={className} {...lock.lockProps}>
        <span className="sel">
          {change && changeMark(change, t)}
          <i className="grip" data-part="grip" data-edits aria-hidden="true" />
          <i className="ui-check" data-part="select" data-edits data-tour="select-row" aria-hidden="true" />
        </span>
        {editing ? (
          <RowFields item={item} field={editing.field} text={editing.text} />
        ) : (
          <span className="qty" data-part="quantity">
            {formatQuantity(item.quantity)}
            <i>×</i>
          </span>
        )}
        <button
          type="button"
          className={cameras.length ? 'cams' : 'cams is-empty'}
          disabled={isReadOnly}
          tabIndex={-1}
          data-part="cameras"
        >
          {tapes(cameras, t)}
        </button>
        {!editing && (
          <span className="main">
            <span className="name" data-part="name">
              {item.name || t('project.diff.unnamed', 'Unnamed')}
            </span>
            {warning && (
              <TriangleAlert className="warning" role="img">
                <title>{issueText(t, warning)}</title>
              </TriangleAlert>
            )}
            {comments && <CommentCount count={comments} />}
            <span className="det" data-part="details">
              {describeRow(item, change, t)}
            </span>
          </span>
        )}
        {isArmed ? (
          <span className="armed">{t('gearList.confirmDelete', 'Delete?')}</span>
        ) : (
          <button
            type="button"
            className={isSupplied ? 'provs' : 'provs is-empty'}
            disabled={isReadOnly}
            tabIndex={-1}
            data-part="provider"
          >
            {providers(item, look, t)}
          </button>
        )}
        <button type="button" className="stat" disabled={isReadOnly} tabIndex={-1} data-part="status">
          <Status level={statusLevels[status]}>{statusName(t, status)}</Status>
        </button>
        <button
          type="button"
          className="more"
          tabIndex={-1}
          data-part="row"
          aria-label={t('gearList.rowMenu', 'Actions for {name}', { name: item.name })}
        />
      </div>
    </>
  )
}

/** Notes stand in for missing details, as on paper. */
function describeRow(item: GearItem, change: RowChange | undefined, t: Translate): string {
  const needed = neededQuantity(item)
  const before = change?.oldQuantity
  // Details "PL", a needed quantity of 3 and an old one of 1 read "PL · 3 needed · was 1×". The
  // quantities are compared with undefined because a plain truth test would drop a 0; empty
  // details or notes are filtered out, so no stray separator is left.
  return [
    detailsOf(t, item) || item.notes,
    needed !== undefined &&
      t('gearList.neededQuantity', '{quantity} needed', { quantity: formatQuantity(needed) }),
    before !== undefined &&
      t('gearList.oldQuantity', 'was {quantity}×', { quantity: formatQuantity(before) }),
  ]
    .filter(Boolean)
    .join(' · ')
}

function changeMark({ type }: RowChange, t: Translate) {
  // Every type other than `added` is worded and marked as a change.
  const words =
    type === 'added'
      ? t('gearList.change.added', 'Added since the last export')
      : t('gearList.change.modified', 'Changed since the last export')
  return (
    <b className="mark" title={words}>
      <span aria-hidden="true">{type === 'added' ? '+' : '~'}</span>
      <span className="sr-only">{words}</span>
    </b>
  )
}

// How many tapes the column holds; a fourth would push the name.
const mostTapes = 3

function tapes(cameras: ReturnType<typeof camerasOf>, t: Translate) {
  if (!cameras.length)
    return <span className="ui-tape none" role="img" aria-label={t('ui.tape.none', 'No camera')} />
  // The "+" count takes up the place of a tape: three cameras show three tapes, but four show two
  // and "+2".
  const shown = cameras.length > mostTapes ? cameras.slice(0, mostTapes - 1) : cameras
  return (
    <span className="tapes">
      {shown.map(({ index, letter }) => (
        <span
          key={letter}
          className={`ui-tape ${cameraClass(index)}`}
          role="img"
          aria-label={t('ui.tape.camera', '{letter} Cam', { letter })}
        >
          {letter}
        </span>
      ))}
      {cameras.length > shown.length && <small className="muted">+{cameras.length - shown.length}</small>}
    </span>
  )
}

function providers(item: GearItem, { nameOf, colorOf, requestOf, clashOf }: ProviderLook, t: Translate) {
  const assignments = item.providerAssignments ?? []
  // The offer to add a provider carries `data-edits`, as do the other parts that serve editing
  // alone.
  if (!assignments.length) {
    return (
      <span data-edits className="offer muted">
        + {t('provider.add', 'Provider')}
      </span>
    )
  }
  // Counts appear once they tell something: with several providers, or with one who supplies 2 of
  // 5. A single assignment without a quantity gives NaN here, which is less than nothing, so no
  // count shows; among several it counts as 1.
  const isSplit = assignments.length > 1 || Number(assignments[0]?.quantity) < item.quantity
  return assignments.map((assignment, index) => {
    // Both lookups are optional in the look; without them the provider stands alone. A request may
    // also come without a `level`, as in a shared project where a colleague may have asked, and
    // then gets no mark. A clash and a request can show side by side.
    const request = requestOf?.(assignment)
    const clash = clashOf?.(assignment)
    return (
      <Fragment key={assignment.id}>
        <Provider
          name={nameOf(assignment)}
          color={colorOf(assignment)}
          count={isSplit ? (assignment.quantity ?? 1) : undefined}
          short={index > 0}
        />
        {clash && (
          <span className="asked" title={clash}>
            <StatusMark level="triangle" />
            <span className="sr-only">{clash}</span>
          </span>
        )}
        {request?.level && (
          <span className="asked" title={request.text}>
            <StatusMark level={request.level} />
            <span className="sr-only">{request.text}</span>
          </span>
        )}
      </Fragment>
    )
  })
}
