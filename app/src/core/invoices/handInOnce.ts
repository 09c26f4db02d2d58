import { getCurrentUid } from '@/data/auth'
import type { DocumentNumber } from '@/data/invoices/services/numberRegister'
import { handInNumbers, type KnownNumber } from './handInNumbers'
import { numberPorts } from './numberPorts'

/** Whose numbers this window has compared with the register, and of which kind. */
const compared = new Set<string>()

/** Hands in known numbers before a document gets its own: the register may lack some of them. */
export async function handInOnce(
  kind: DocumentNumber['kind'],
  listKnown: () => Promise<readonly KnownNumber[]>,
): Promise<void> {
  const key = `${getCurrentUid()} ${kind}`
  const register = compared.has(key) ? null : await numberPorts.openRegister()
  if (!register) return
  await handInNumbers(register, [kind], await listKnown())
  compared.add(key)
}
