import { HardDriveDownload } from 'lucide-react'
import { useState } from 'react'
import { shootDayNow, twinsOf, useShootingDays } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { TwinDays } from '@/shared/components/TwinDays'
import { useNewDay } from '../day/useNewDay'
import { canCopyHere } from '../drives/canCopyHere'
import { OnlyOnComputers } from '../drives/OnlyOnComputers'
import type { OffloadAddress } from '../offloadAddress'
import { DataProjectDialog } from './DataProjectDialog'
import { DayOfCards } from './DayOfCards'
import { OverviewHead } from './OverviewHead'
import { ProjectList } from './ProjectList'
import { useDataProjectMenu } from './useDataProjectMenu'
import './OverviewPage.css'

interface OverviewProps {
  address: OffloadAddress
  dataProject: DataProject | undefined
  dataProjects: readonly DataProject[]
}

/** How many days are open at first. The others wait folded, without their cards being looked at. */
const openAtFirst = 2

/** Every card of a production: a row each, with a column for each drive. */
export function OverviewPage({ address, dataProject, dataProjects }: OverviewProps) {
  const { t } = useTranslation()
  const days = useShootingDays(dataProject?.id ?? '')
  const startDay = useNewDay(dataProject)
  const [isEdited, setIsEdited] = useState(false)
  const menu = useDataProjectMenu(dataProject, () => setIsEdited(true))
  const canCopy = canCopyHere()

  const copy = () => {
    const day = dataProject && startDay(shootDayNow(dataProject))
    if (!day) return address.open({ step: 'data-project' })
    address.open({ dataProjectId: dataProject.id, dayId: day.id, step: 'shooting-day' })
  }
  if (!dataProject) {
    return (
      <>
        <OverviewHead items={menu} tour="data-offload" />
        {!canCopy && <OnlyOnComputers />}
        <EmptyState
          isOfRecords
          icon={HardDriveDownload}
          title={t('dataManagement.empty.title', 'No card copied yet')}
          description={t(
            'dataManagement.empty.text',
            'Each card goes to up to three drives, and every file is read back before you format it.',
          )}
          action={{ label: t('dataManagement.copyCard', 'Copy card'), onClick: copy }}
        />
      </>
    )
  }
  const newestFirst = [...days].reverse()
  const doubled = newestFirst.find((day) => twinsOf(day).length)
  return (
    <>
      <OverviewHead items={menu} onCopy={days.length ? copy : undefined} />
      {!canCopy && <OnlyOnComputers />}
      {doubled && <TwinDays day={doubled} />}
      <div className="offload-overview">
        <ProjectList
          dataProjects={dataProjects}
          currentId={dataProject.id}
          onOpen={(id) => address.change({ dataProjectId: id })}
          onNew={() => address.open({ step: 'data-project' })}
        />
        <div className="ui-card offload-days">
          {newestFirst.map((day, index) => (
            <DayOfCards
              key={day.id}
              dataProject={dataProject}
              day={day}
              opensAtFirst={index < openAtFirst}
              onCard={(cardId, step) =>
                address.open({ dataProjectId: dataProject.id, dayId: day.id, cardId, step })
              }
            />
          ))}
          {!days.length && (
            <EmptyState
              title={t('dataManagement.overview.noDays', 'No shooting day yet')}
              action={{ label: t('dataManagement.copyCard', 'Copy card'), onClick: copy }}
            />
          )}
        </div>
      </div>
      {isEdited && <DataProjectDialog dataProject={dataProject} onClose={() => setIsEdited(false)} />}
    </>
  )
}
