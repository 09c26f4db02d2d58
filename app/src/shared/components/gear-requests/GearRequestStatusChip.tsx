import {
  daysLateOf,
  type GearRequest,
  type GearRequestStatus,
  gearRequestStatusName,
  statusNowOf,
} from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

const levels: Readonly<Partial<Record<GearRequestStatus, StatusLevel>>> = {
  requested: 'half',
  quoted: 'half',
  renegotiating: 'half',
  confirmed: 'full',
  active: 'full',
  returned: 'full',
  completed: 'full',
  declined: 'struck',
  cancelled: 'struck',
  expired: 'struck',
}

/** How far a request has come, and whether its gear should be back by now. */
export function GearRequestStatusChip({ request }: { request: GearRequest }) {
  const { t, tPlural } = useTranslation()
  const status = statusNowOf(request)
  const late = daysLateOf(request)
  return (
    <Status
      level={late ? 'triangle' : (levels[status] ?? 'ring')}
      compact={false}
      isQuiet={status === 'requested'}
    >
      {late
        ? tPlural('gearRequest.late', late, { one: '{count} day late', other: '{count} days late' })
        : gearRequestStatusName(t, status)}
    </Status>
  )
}
