/*
 * Gives the statements of a year a common frame, with the company and the period below the title,
 * and offers the formatting of their sums and the name of their currency.
 */
import type { Content } from 'pdfmake/interfaces'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { paperDocument } from '../paper'
import type { Paper } from '../pdfDocument'

/** What each statement of a year says above its figures. */
export interface StatementFacts {
  profile: { companyName?: string | null; name?: string | null; currency?: string }
  /** The period as a text, such as "1.1. – 31.12.2025". */
  period: string
}

/**
 * An empty company name falls back to the personal name as well. With neither, the period stands
 * alone without a separator.
 */
export const statementPaper = (paper: Paper, title: string, facts: StatementFacts, content: Content[]) =>
  paperDocument(paper, {
    kind: paper.t('accounting.statement', 'Jahresabschluss'),
    title,
    subtitle: [facts.profile.companyName || facts.profile.name, facts.period].filter(Boolean).join('   ·   '),
    content,
  })

export const amountIn =
  ({ locale }: Paper) =>
  (amount: number): string =>
    formatSum(amount, locale)

export const currencyOf = ({ profile }: StatementFacts): string => currencyUnit(profile.currency)
