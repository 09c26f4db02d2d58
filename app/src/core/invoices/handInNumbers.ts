import type { DocumentNumber, NumberRegister } from '@/data/invoices/services/numberRegister'
import { reportWarn } from '@/shared/services/logger'

/** A number that this device knows. Its seal is only made where the register lacks it. */
export interface KnownNumber extends Omit<DocumentNumber, 'seal'> {
  seal: () => Promise<string>
}

const mostAtOnce = 2000

/** Hands in the numbers that this device knows: a register that was restored, or is new, must not give them again. */
export async function handInNumbers(
  register: NumberRegister,
  kinds: readonly DocumentNumber['kind'][],
  known: readonly KnownNumber[],
): Promise<void> {
  if (!known.length || (await register.countNumbers(kinds)) >= known.length) return
  for (let start = 0; start < known.length; start += mostAtOnce) {
    const some = known.slice(start, start + mostAtOnce)
    const refused = await register.addKnownNumbers(
      await Promise.all(some.map(async ({ seal, ...number }) => ({ ...number, seal: await seal() }))),
    )
    if (refused.length) {
      reportWarn({
        message: `${refused.length} documents have a number that belongs to another one`,
        source: 'handInNumbers',
        context: { refused },
      })
    }
  }
}
