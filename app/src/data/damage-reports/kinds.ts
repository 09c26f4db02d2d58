export const damageTypes = ['damaged', 'lost', 'stolen'] as const
export const damageSeverities = ['minor', 'major', 'total_loss'] as const
export const damageReportStatuses = [
  'draft',
  'submitted',
  'in_review',
  'resolved',
  'rejected',
  'voided',
] as const
