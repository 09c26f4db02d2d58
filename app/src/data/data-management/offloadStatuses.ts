/** The last four are ends. */
export const OFFLOAD_STATUSES = [
  'pending',
  'copying',
  'verifying',
  'completed',
  'verification-issue',
  'failed',
  'cancelled',
] as const

export type OffloadStatus = (typeof OFFLOAD_STATUSES)[number]
