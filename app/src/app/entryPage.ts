import type { Locale } from '@/i18n'
import type { SeoHeadProps } from '@/shared/components/SeoHead'

/** A public page as `renderedPages` draws it for the build. */
export interface EntryPage {
  path: string
  locale: Locale
  /** The name of the route, by which the build finds its styles. */
  name: string
  head: SeoHeadProps
  /** Empty for a page that only scripts can show. */
  body: string
}
