import type { Tone } from '@/shared/components'

const tones: Readonly<Record<string, Tone>> = {
  pending_signature: 'info',
  signed_producer: 'info',
  signed_contractor: 'info',
  fully_signed: 'success',
  analog_uploaded: 'success',
  rejected: 'error',
  expired: 'warning',
}

/** Drafts, and whatever newer versions call a contract, stay grey. */
export const toneOfContract = (status: string): Tone | undefined => tones[status]
