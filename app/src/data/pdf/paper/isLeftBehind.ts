import type { TDocumentDefinitions } from 'pdfmake/interfaces'

/** The parts of a heading stand beside each other: what lies lower is another line. */
const sameLine = 10

/**
 * Whether a page ends with a heading, or with several in a row: they move to the next one with what they head. Headings have
 * a `headlineLevel`; 0 is for empty lines below them.
 */
export const isLeftBehind: NonNullable<TDocumentDefinitions['pageBreakBefore']> = (
  { headlineLevel, startPosition },
  { getFollowingNodesOnPage, getNodesOnNextPage },
) =>
  Boolean(headlineLevel) &&
  getNodesOnNextPage().length > 0 &&
  !getFollowingNodesOnPage().some(
    (node) => node.headlineLevel === undefined && node.startPosition.top > startPosition.top + sameLine,
  )
