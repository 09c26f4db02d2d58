import type { StatusLevel } from '@/shared/components'

const levels: Readonly<Record<string, StatusLevel>> = {
  pending_signature: 'half',
  sent: 'half',
  signed_producer: 'half',
  signed_contractor: 'half',
  fully_signed: 'full',
  signed: 'full',
  analog_uploaded: 'full',
  rejected: 'struck',
  expired: 'triangle',
}

/** How far a contract is. Drafts, and whatever newer versions call one, have not begun. */
export const levelOfContract = (status: string): StatusLevel => levels[status] ?? 'ring'
