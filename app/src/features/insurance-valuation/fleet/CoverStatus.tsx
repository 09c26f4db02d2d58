import { CircleSlash2, OctagonAlert, ShieldCheck, TriangleAlert, Truck } from 'lucide-react'
import type { InsuranceStatus } from '@/data/insurance'
import { insuranceStatusLabel } from '@/data/insurance/statusLabel'
import { useTranslation } from '@/i18n'
import './CoverStatus.css'

const icons = {
  insured: ShieldCheck,
  rental: Truck,
  expiring: TriangleAlert,
  uninsured: TriangleAlert,
  expired: OctagonAlert,
  excluded: CircleSlash2,
}

/** Whether something is covered; only what needs a person has a colour. */
export function CoverStatus({ status }: { status: InsuranceStatus | 'rental' | 'excluded' }) {
  const { t } = useTranslation()
  const Icon = icons[status]
  return (
    <span className="insurance-status" data-status={status}>
      <Icon aria-hidden="true" />
      <span className="clip">
        {status === 'excluded' ? t('insurance.status.excluded', 'Excluded') : insuranceStatusLabel(status, t)}
      </span>
    </span>
  )
}
