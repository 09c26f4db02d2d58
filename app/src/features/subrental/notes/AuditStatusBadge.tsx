import { Check, X } from 'lucide-react'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

export type AuditStatus = 'none' | 'pending' | 'approved' | 'rejected'

export const auditStatusOf = (sheet: ScratchSheetVersion | undefined): AuditStatus => {
  if (!sheet) return 'none'
  return sheet.status === 'approved' || sheet.status === 'rejected' ? sheet.status : 'pending'
}

const tones = { none: undefined, pending: 'warning', approved: undefined, rejected: 'error' } as const

/** Whether somebody has looked at the condition of an item, and what the owner says to it. */
export function AuditStatusBadge({ status }: { status: AuditStatus }) {
  const { t } = useTranslation()
  const texts = {
    none: t('handover.audit.none', 'No audit yet'),
    pending: t('handover.audit.pending', 'Pending Approval'),
    approved: t('handover.audit.approved', 'Approved'),
    rejected: t('handover.audit.rejected', 'Rejected'),
  }
  const tone = tones[status]
  const way = t('handover.audit.way', 'No condition sheet yet. Open the line to mark scratches.')
  return (
    <Badge {...(tone && { tone })} {...(status === 'none' && { title: way })} className="audit-badge">
      {status === 'approved' && <Check aria-hidden="true" />}
      {status === 'rejected' && <X aria-hidden="true" />}
      {texts[status]}
    </Badge>
  )
}
