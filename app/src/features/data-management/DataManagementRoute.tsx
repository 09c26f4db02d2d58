/*
 * Chooses between three pages by the step in the address: verifying, the wizard for other steps,
 * and the overview where there is none. The address also names the data project that the wizard
 * and the overview get.
 */
import { useDataProjects } from '@/core/data-management'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { useOffloadAddress } from './offloadAddress'
import { OverviewPage } from './overview/OverviewPage'
import { VerifyPage } from './verify/VerifyPage'
import { DataManagementPageV2 } from './wizard/DataManagementPageV2'
import './DataManagementRoute.css'

/** What was copied so far, and the way of the next card. */
export default function DataManagementRoute() {
  const { t } = useTranslation()
  const dataProjects = useDataProjects()
  const address = useOffloadAddress()
  // An address without a step falls back to the first project. With a step, an unknown id stays
  // undefined, so the wizard never works on a project that nobody chose.
  const dataProject =
    dataProjects.find(({ id }) => id === address.dataProjectId) ??
    (address.step ? undefined : dataProjects[0])
  return (
    <div className="data-management">
      <SeoHead title={t('dataManagement.title', 'Data Management')} />
      {address.step === 'verify' ? (
        <VerifyPage />
      ) : address.step ? (
        <DataManagementPageV2 key={address.dataProjectId} address={address} dataProject={dataProject} />
      ) : (
        <OverviewPage address={address} dataProject={dataProject} dataProjects={dataProjects} />
      )}
    </div>
  )
}
