/*
 * Builds the schema.org description of a page; the path is joined directly to the origin, so it
 * begins with a slash.
 */
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

interface PageFacts {
  name: string
  description: string
  path: string
  changedOn: string
}

/** What search engines read about a page. */
export const describePage = ({ name, description, path, changedOn }: PageFacts) => ({
  '@context': 'https://schema.org',
  '@type': 'WebPage',
  name,
  description,
  url: getAppOrigin() + path,
  dateModified: changedOn,
})
