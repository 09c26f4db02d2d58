import type { Contract } from '@/data/records/contracts'

/** How far a contract is that was put before both sides. */
export function statusBySignatures({
  signatureProducer,
  signatureContractor,
  analogFile,
}: Pick<Contract, 'signatureProducer' | 'signatureContractor' | 'analogFile'>): string {
  if (analogFile) return 'analog_uploaded'
  if (signatureProducer && signatureContractor) return 'fully_signed'
  if (signatureProducer) return 'signed_producer'
  return signatureContractor ? 'signed_contractor' : 'pending_signature'
}
