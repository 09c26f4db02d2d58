import { roundMoney } from '@common/money'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { yearAfter } from './fiscalYears'

/** What a fiscal year has to tax of the gain that the change to the Bilanz has brought. */
export interface TransitionPart {
  amount: number
  /** Which of the years this is, from 1. */
  place: number
  years: number
}

export const longestSpread = 3

/** A loss counts at once. Cents that don't divide belong to the first year. */
export function transitionPartOf(
  year: Pick<FiscalYear, 'start'>,
  fiscalYears: readonly FiscalYear[],
  companyId: string,
): TransitionPart | null {
  const first = fiscalYears.find(({ transition }) => transition)
  if (!first?.transition) return null
  const { gain } = first.transition
  const years = gain > 0 ? Math.min(longestSpread, Math.max(1, first.transition.years)) : 1
  let of = first
  for (let place = 1; place <= years; place++) {
    const usual = Math.floor(roundMoney(gain * 100) / years) / 100
    const amount = place === 1 ? roundMoney(gain - usual * (years - 1)) : usual
    if (of.start === year.start) return amount ? { amount, place, years } : null
    of = yearAfter(of, fiscalYears, companyId)
  }
  return null
}

/** The name of a part on statements, which are German. */
export const transitionText = ({ amount, place, years }: TransitionPart): string => {
  if (amount < 0) return 'Übergangsverlust'
  return years > 1 ? `Übergangsgewinn, Teil ${place} von ${years}` : 'Übergangsgewinn'
}
