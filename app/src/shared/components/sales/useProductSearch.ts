/*
 * Ranks the products of a paper's company against typed text and turns the best eight into
 * suggestions. Name and price are read from the same conversion that makes the line, so a
 * suggestion shows what would be added.
 */
import { useCallback } from 'react'
import { useProductsOf } from '@/core/companies'
import { productToInvoiceLine } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { rankMatches } from '@/shared/utils/searchUtils'
import { formatPrice } from './figures'
import type { LineSuggestion } from './LineTable'

const shownAtOnce = 8

/** The products that fit what somebody types as a new line of a paper. */
export function useProductSearch(
  paper: { companyId?: string | null | undefined },
  language: 'de' | 'en' = 'de',
): (text: string) => readonly LineSuggestion[] {
  const { locale } = useTranslation()
  const products = useProductsOf(paper)
  // Stays the same function until products, language or locale change, so it can stand in
  // dependency lists.
  return useCallback(
    (text) =>
      rankMatches(products, text, ({ nameDe, nameEn, sku, defaultDescription }) => [
        ...(language === 'en' ? [nameEn, nameDe] : [nameDe, nameEn]),
        sku,
        defaultDescription,
      ])
        .slice(0, shownAtOnce)
        .map((product) => {
          const { description = '', unitPrice = 0 } = productToInvoiceLine(product, language)
          return {
            id: product.id,
            name: description.split('\n')[0] ?? '',
            detail: formatPrice(unitPrice, locale),
            // Converts again on each call instead of handing out the line that was read for the
            // name.
            makeLine: () => productToInvoiceLine(product, language),
          }
        }),
    [products, language, locale],
  )
}
