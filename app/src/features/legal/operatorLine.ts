import { getOperator } from '@/shared/services/operator'

/** Name, address and ways to reach the operator, within a sentence. */
export function operatorLine(): string | null {
  const operator = getOperator()
  if (!operator) return null
  const { name, address, email, phone } = operator
  return [name, ...address, email, phone].filter(Boolean).join(', ')
}
