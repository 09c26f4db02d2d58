import { Ellipsis } from 'lucide-react'
import { memo } from 'react'
import { useGearItem } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Provider, Status, Tape } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import type { GearItem } from '@/types'
import { useGearList } from '../../hooks/gear-list/gearListView'
import { providerColorOf, useProviderName } from '../provider/providerLook'
import { camerasOf } from './cameraSlots'
import { statusLevels, statusName } from './gearWords'

/** One line of the gear list. It reads its own item, so that an edit renders this row alone. */
export const GearRow = memo(function GearRow({ itemId }: { itemId: string; categoryId: string }) {
  const { projectId } = useGearList()
  const item = useGearItem(projectId, itemId)
  return item ? <RowContent item={item} /> : null
})

function RowContent({ item }: { item: GearItem }) {
  const { t } = useTranslation()
  const status = item.status ?? 'needed'
  return (
    <div className={classNames('gear-row', status)}>
      <span className="sel" />
      <span className="qty">
        {item.quantity}
        <i>×</i>
      </span>
      <span className="cams">
        <RowTapes item={item} />
      </span>
      <span className="main">
        <span className="name">{item.name}</span>
        <span className="det">{item.details}</span>
      </span>
      <span className="provs">
        <RowProviders item={item} />
      </span>
      <span className="stat">
        <Status level={statusLevels[status]}>{statusName(t, status)}</Status>
      </span>
      <span className="more muted">
        <Ellipsis />
      </span>
    </div>
  )
}

// As many as the column holds; a fourth would push the name.
const mostTapes = 3

function RowTapes({ item }: { item: GearItem }) {
  const cameras = camerasOf(item)
  const shown = cameras.length > mostTapes ? cameras.slice(0, mostTapes - 1) : cameras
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
  const nameOf = useProviderName()
  const assignments = item.providerAssignments ?? []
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
