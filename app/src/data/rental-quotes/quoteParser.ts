/*
 * Pairs the lines of a quote with rows of the gear list by name and turns the outcome into a
 * report. Matching comes first: its result, which a caller may narrow before passing it on, feeds
 * both the counts and the recommendations. Quantities play no part in pairing and are only
 * compared afterwards, in the report. The subtotal is worked out from the quote's lines alone,
 * whatever they matched.
 */
import { roundMoney } from '@common/money'
import { daysFromTo } from '@/data/projects'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { isRecord } from '@/shared/utils/plain'
import { quoteNameSimilarity, readName } from './nameSimilarity'

export interface ProjectItem {
  id: string
  name: string
  quantity: number
}

export interface QuoteItemMatch {
  quoteItem: QuoteItem
  projectItem: ProjectItem | null
  matched: boolean
  /** How sure the match is, from 0 to 1. */
  confidence: number
  matchReason: string
}

export interface QuoteMatchResult {
  /** The matches in the order of the quote. */
  matches: QuoteItemMatch[]
  unmatchedQuoteItems: QuoteItem[]
  unmatchedProjectItems: ProjectItem[]
}

/**
 * Two of three words in common give 0.67 and pass; one of two gives 0.5 and doesn't.
 */
const leastConfidence = 0.6

/** "Cable 0.5 m" and "Battery (V-Mount)" as rental houses write them: "Kabel 0,5 m" and "Battery V-Mount". */
const readGearName = (name: string) => readName(name.replace(/(\d),(\d)/g, '$1.$2').replace(/[()\s]+/g, ' '))

const reasonOf = (score: number) => {
  if (score === 1) return 'Same name'
  return score === 0.9
    ? 'One name contains the other'
    : `${Math.round(score * 100)}% of the words are the same`
}

/** Pairs each line of a quote with the line of the gear list whose name is most like its own. */
export function matchQuoteItemsToProject(
  quoteItems: readonly QuoteItem[],
  projectItems: readonly ProjectItem[],
): QuoteMatchResult {
  // The rows still free, keyed by the object itself: two rows with the same name or id stay apart.
  // Each name is read once, not again for each line of the quote.
  const left = new Map(projectItems.map((item) => [item, readGearName(item.name)]))
  const matches = quoteItems.map((quoteItem): QuoteItemMatch => {
    const wanted = readGearName(quoteItem.name)
    let projectItem: ProjectItem | null = null
    let confidence = 0
    for (const [item, name] of left) {
      const score = quoteNameSimilarity(wanted, name)
      // Only a higher score replaces the one found, so of equal rows the first in the list wins.
      // `compareWithGearList` relies on this when it puts the rows asked of this house in front.
      if (score >= leastConfidence && score > confidence) [projectItem, confidence] = [item, score]
    }
    // A row is given away once. Of two quote lines "Tripod" and a single such row, the first gets
    // it and the second stays unmatched, even if a later line would have fitted better.
    if (projectItem) left.delete(projectItem)
    const matchReason = projectItem ? reasonOf(confidence) : 'No matching project item found'
    return { quoteItem, projectItem, matched: projectItem !== null, confidence, matchReason }
  })
  return {
    matches,
    unmatchedQuoteItems: matches.flatMap(({ matched, quoteItem }) => (matched ? [] : quoteItem)),
    unmatchedProjectItems: [...left.keys()],
  }
}

/** What the lines add up to, and how many units they name. */
export function calculateQuoteSubtotal(items: unknown): { calculatedSubtotal: number; itemCount: number } {
  let calculatedSubtotal = 0
  let itemCount = 0
  // Anything but an array counts as no lines and gives 0 for both numbers.
  for (const item of Array.isArray(items) ? items : []) {
    if (!isRecord(item)) continue
    const { lineTotal, dailyRate } = item
    // A quantity that is missing, zero or no number counts as one piece.
    const quantity = Number(item.quantity) || 1
    itemCount += quantity
    // The line's own total goes first, even when it is 0. Without one, the daily rate stands for a
    // single day: 3 pieces at 40 add 120.
    if (typeof lineTotal === 'number') calculatedSubtotal += lineTotal
    else if (typeof dailyRate === 'number') calculatedSubtotal += dailyRate * quantity
  }
  return { calculatedSubtotal: roundMoney(calculatedSubtotal), itemCount }
}

/** Recommendations in English, whatever the screen speaks: they go to the rental house too. */
export function buildQuoteRecommendations({
  unmatchedQuoteItems: extra,
  unmatchedProjectItems: missing,
}: QuoteMatchResult): string[] {
  const found = [
    ...(extra.length
      ? [
          `${extra.length} item(s) from the quote are not in your project. Consider adding them to your project or removing from the quote.`,
        ]
      : []),
    ...(missing.length
      ? [
          `${missing.length} item(s) in your project are missing from the quote. Request these from the rental house.`,
        ]
      : []),
  ]
  return found.length ? found : ['All items match between the quote and your project!']
}

export function generateComparisonReport(quote: ParsedRentalQuote, result: QuoteMatchResult) {
  const { items, total, subtotal, rentalStartDate: start, rentalEndDate: end } = quote
  const pairs = result.matches.filter(({ matched }) => matched)
  // The counts follow `result` as it is handed over, so rows that the caller has dropped from
  // `unmatchedProjectItems` are neither counted nor recommended.
  return {
    summary: {
      quoteTotal: total ?? subtotal ?? 0,
      calculatedSubtotal: calculateQuoteSubtotal(items).calculatedSubtotal,
      itemCount: items.length,
      matchedItems: pairs.length,
      unmatchedQuoteItems: result.unmatchedQuoteItems.length,
      unmatchedProjectItems: result.unmatchedProjectItems.length,
      quantityMatches: pairs.filter(
        ({ quoteItem, projectItem }) => quoteItem.quantity === projectItem?.quantity,
      ).length,
      /** The first and the last day count, too. */
      rentalPeriod: { start, end, days: daysFromTo(start, end) },
    },
    ...result,
    recommendations: buildQuoteRecommendations(result),
  }
}

export type QuoteComparisonReport = ReturnType<typeof generateComparisonReport>
