import type { DamageReport } from '@/data/records/damageReports'
import type { Translate } from '@/i18n'

export const damageTypeName = (t: Translate, type: DamageReport['damage_type'] = 'damaged'): string =>
  ({
    damaged: t('damageReports.type.damaged', 'Damaged'),
    lost: t('damageReports.type.lost', 'Lost'),
    stolen: t('damageReports.type.stolen', 'Stolen'),
  })[type]

export const severityName = (t: Translate, severity: DamageReport['severity'] = 'minor'): string =>
  ({
    minor: t('damageReports.severity.minor', 'Minor'),
    major: t('damageReports.severity.major', 'Major'),
    total_loss: t('damageReports.severity.totalLoss', 'Total loss'),
  })[severity]

export const damageStatusName = (t: Translate, status: DamageReport['status'] = 'draft'): string =>
  ({
    draft: t('damageReports.status.draft', 'Draft'),
    submitted: t('damageReports.status.submitted', 'Submitted'),
    in_review: t('damageReports.status.inReview', 'In review'),
    resolved: t('damageReports.status.resolved', 'Resolved'),
    rejected: t('damageReports.status.rejected', 'Rejected'),
    voided: t('damageReports.status.voided', 'Void'),
  })[status]
