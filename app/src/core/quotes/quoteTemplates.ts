/*
 * Adds a template record holding what templateContents takes from a quote, once withFreeType has
 * dealt with its contract type.
 */
import { templateContents } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { type QuoteTemplate, quoteTemplates } from '@/data/records/quoteTemplates'
import { nowIso } from '@/shared/utils/plain'
import { addRecord } from '../records'
import { withFreeType } from './contractType'

/** Keeps what a quote says as a template of its company. */
export function saveAsTemplate(quote: Quote, name: string): QuoteTemplate {
  // Read once, so that createdAt and updatedAt of a new template are equal.
  const now = nowIso()
  // A quote without a company gives a template without the companyId key.
  return addRecord(quoteTemplates, {
    name: name.trim(),
    contents: templateContents(withFreeType(quote)),
    ...(quote.companyId && { companyId: quote.companyId }),
    createdAt: now,
    updatedAt: now,
  })
}
