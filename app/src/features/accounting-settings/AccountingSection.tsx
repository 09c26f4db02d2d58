import { PageLinks } from './PageLinks'

/** Leads from the settings of the application to those of the books. */
export default function AccountingSection() {
  return <PageLinks />
}
