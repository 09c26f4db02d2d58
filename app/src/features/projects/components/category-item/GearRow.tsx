import { Check, Ellipsis, GripVertical, Plus, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { useGearItem } from '@/core/projects'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { Provider, Status, Tape } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import type { GearItem } from '@/types'
import { camerasOf } from '../../hooks/gear-list/cameraSlots'
import { useGearList, useGearListView } from '../../hooks/gear-list/gearListView'
import { useRowChange } from '../../hooks/gear-list/rowChange'
import { providerColorOf, useProviderName } from '../provider/providerLook'
import { ComponentSubList } from './ComponentSubList'
import { issueText, statusLevels, statusName } from './gearWords'
import { RowFields } from './RowFields'
import { TimeTrackingGearRow } from './TimeTrackingGearRow'

interface GearRowProps {
  itemId: string
  categoryId: string
}

/** One line of the gear list. It reads its own item, so that an edit renders this row alone. */
export const GearRow = memo(function GearRow({ itemId, categoryId }: GearRowProps) {
  const { projectId } = useGearList()
  const item = useGearItem(projectId, itemId)
  const { t } = useTranslation()
  if (!item) return null
  // Only where time is tracked such a row can be changed.
  if (item._ttSyncKey) return <TimeTrackingGearRow item={item} readOnly t={t} />
  return (
    <>
      <RowContent item={item} categoryId={categoryId} />
      <Components item={item} />
    </>
  )
})

/** The parts of the owned gear that supplies the row. */
function Components({ item }: { item: GearItem }) {
  const { t } = useTranslation()
  const ownedId =
    item._ownedGearId ??
    item.providerAssignments?.find(({ ownedGearItemId }) => ownedGearItemId)?.ownedGearItemId
  const components = useAppState(
    ({ ownedGear }) => ownedId && ownedGear.find(({ id }) => id === ownedId)?.components,
  )
  return Array.isArray(components) && components.length > 0 ? (
    <ComponentSubList components={components} itemName={item.name} t={t} />
  ) : null
}

function RowContent({ item, categoryId }: { item: GearItem; categoryId: string }) {
  const { t } = useTranslation()
  const editing = useGearListView(({ editing }) => (editing?.itemId === item.id ? editing : null))
  const state = useGearListView(({ armedId, highlightedItemId }) =>
    armedId === item.id ? 'is-armed' : highlightedItemId === item.id ? 'is-linked' : '',
  )
  const warning = useGearListView(({ issues }) => issues.find(({ sourceItem }) => sourceItem.id === item.id))
  const change = useRowChange(item, categoryId)
  const status = item.status ?? 'needed'

  return (
    <div id={`item-row-${item.id}`} className={classNames('gear-row', status, change?.type, state)}>
      <span className="sel">
        {change && <ChangeMark type={change.type} />}
        <GripVertical className="grip" data-part="grip" aria-hidden="true" />
        <i className="ui-check" data-part="select" aria-hidden="true">
          <Check />
        </i>
      </span>
      {editing ? (
        <RowFields item={item} categoryId={categoryId} field={editing.field} text={editing.text} />
      ) : (
        <span className="qty" data-part="quantity">
          {item.quantity}
          <i>×</i>
        </span>
      )}
      <button type="button" className="cams" tabIndex={-1} data-part="cameras">
        <RowTapes item={item} />
      </button>
      {!editing && (
        <span className="main">
          <span className="name" data-part="name">
            {item.name || t('project.diff.unnamed', 'Unnamed')}
          </span>
          {warning && <TriangleAlert className="warning" aria-label={issueText(t, warning)} role="img" />}
          <span className="det" data-part="details">
            {[
              item.details,
              change?.oldQuantity !== undefined &&
                t('gearList.oldQuantity', 'was {quantity}×', { quantity: change.oldQuantity }),
            ]
              .filter(Boolean)
              .join(' · ')}
          </span>
        </span>
      )}
      {state === 'is-armed' ? (
        <span className="armed">{t('gearList.confirmDelete', 'Delete?')}</span>
      ) : (
        <button type="button" className="provs" tabIndex={-1} data-part="provider">
          <RowProviders item={item} />
        </button>
      )}
      <button type="button" className="stat" tabIndex={-1} data-part="status">
        <Status level={statusLevels[status]}>{statusName(t, status)}</Status>
      </button>
      <button
        type="button"
        className="more"
        tabIndex={-1}
        data-part="row"
        aria-label={t('gearList.rowMenu', 'Actions for {name}', { name: item.name })}
      >
        <Ellipsis />
      </button>
    </div>
  )
}

function ChangeMark({ type }: { type: 'added' | 'modified' }) {
  const { t } = useTranslation()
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

// As many as the column holds; a fourth would push the name.
const mostTapes = 3

function RowTapes({ item }: { item: GearItem }) {
  const cameras = camerasOf(item)
  const shown = cameras.length > mostTapes ? cameras.slice(0, mostTapes - 1) : cameras
  if (!cameras.length) return <Tape camera={null} />
  return (
    <span className="tapes">
      {shown.map(({ index, letter }) => (
        <Tape key={letter} camera={index} letter={letter} />
      ))}
      {cameras.length > shown.length && <small className="muted">+{cameras.length - shown.length}</small>}
    </span>
  )
}

function RowProviders({ item }: { item: GearItem }) {
  const { t } = useTranslation()
  const nameOf = useProviderName()
  const assignments = item.providerAssignments ?? []
  if (!assignments.length)
    return (
      <span className="offer muted">
        <Plus />
        {t('provider.add', 'Provider')}
      </span>
    )
  return assignments.map((assignment, index) => (
    <Provider
      key={assignment.id}
      name={nameOf(assignment)}
      color={providerColorOf(assignment)}
      count={assignments.length > 1 ? (assignment.quantity ?? 1) : undefined}
      short={index > 0}
    />
  ))
}
