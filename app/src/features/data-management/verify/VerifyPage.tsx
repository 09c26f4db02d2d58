/*
 * Shows the verification panel under a page title where the browser supports file system access,
 * and a notice in its place elsewhere. The same title goes to the top line, with data management
 * as parent.
 */
import { checkFsAccessSupport } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { PageHeader } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { OnlyOnComputers } from '../drives/OnlyOnComputers'
import { KvrCopyVerifyPanel } from './KvrCopyVerifyPanel'

export function VerifyPage() {
  const { t } = useTranslation()
  const title = t('dataManagement.verify.title', 'Verify a drive')
  useTopLine({ title, parent: '/data-management' })
  return (
    <>
      <PageHeader title={title} />
      {checkFsAccessSupport().supported ? <KvrCopyVerifyPanel /> : <OnlyOnComputers />}
    </>
  )
}
