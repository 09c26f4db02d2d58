import { type GearRequestStatus, gearRequestStatusName } from '@/data/gear-requests'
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

/** How far a request has come. */
export function GearRequestStatusChip({ status }: { status: GearRequestStatus }) {
  const { t } = useTranslation()
  return (
    <Status level={levels[status] ?? 'ring'} compact={false} isQuiet={status === 'requested'}>
      {gearRequestStatusName(t, status)}
    </Status>
  )
}
