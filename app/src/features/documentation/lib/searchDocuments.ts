import { withoutFillers } from '@/shared/utils/searchUtils'
import { documentAddress } from './documentAddress'
import { type FoundHeading, searchHeadings } from './documentHeadings'
import { type GuideIndex, searchGuides } from './guideIndex'

const mostAnswers = 12
const mostFound = 40

export const addressOf = ({ document, heading }: FoundHeading) =>
  documentAddress(document) + (heading ? `#${heading.id}` : '')

/** What guides answer to a question, and the headings of all documents that have its words. */
export function searchDocuments(question: string, guides: GuideIndex | undefined): FoundHeading[] {
  const answers = guides ? searchGuides(guides, question).slice(0, mostAnswers) : []
  const headings = searchHeadings(withoutFillers(question))
  // "data layer" is the title of a document for developers, and no guide knows both words.
  const isAnswered = answers.some(({ isWhole }) => isWhole)
  const titles = isAnswered ? [] : headings.filter(({ heading }) => !heading)
  const found = [...titles, ...answers.map(({ section }) => section), ...headings]
  return [...new Map(found.map((one) => [addressOf(one), one])).values()].slice(0, mostFound)
}
