import { useMemo } from 'react'
import { useIssuer } from '@/core/companies'

/**
 * What a paper of one's own business prints: another object whenever that changes. On a new device the business details
 * may arrive after the record. Leave out fields that no paper shows.
 */
export function usePrinted<Printed extends { companyId?: string }>(fields: Printed) {
  const issuer = useIssuer(fields)
  const text = JSON.stringify(fields)
  return useMemo(() => ({ record: JSON.parse(text) as Printed, issuer }), [text, issuer])
}
