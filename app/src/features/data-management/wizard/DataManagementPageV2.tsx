/*
 * Leads from choosing a production to copying its cards, one step at a time. The address supplies
 * the production's day, the first step and the card; useOffloadDay derives folders and drives from
 * them, and the guards of the state machine read that result to decide which steps are open. Moves
 * go through goTo, which asks the machine first and only then writes the step to the address and
 * announces it. Until there is a production with a day, the page shows ProjectStep or NewDayStep
 * instead of the day's own steps.
 */
import { CalendarPlus } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { findShootingDay, useShootingDays } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import { Button, IconButton, PageHeader } from '@/shared/components'
import { TopLineActions, useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { NewDayStep } from '../day/NewDayStep'
import { ShootingDayStep } from '../day/ShootingDayStep'
import { CreateStep } from '../drives/CreateStep'
import { DrivesStep } from '../drives/DrivesStep'
import { useCreateFolders } from '../drives/useCreateFolders'
import { VolumeDialog } from '../drives/VolumeDialog'
import { FolderStep } from '../folders/FolderStep'
import { ReviewStep } from '../folders/ReviewStep'
import type { OffloadAddress } from '../offloadAddress'
import { TransferStep } from '../transfer/TransferStep'
import { ProjectStep } from './ProjectStep'
import { StepLayout } from './StepLayout'
import { isOpenDay, type OpenDay, useOffloadDay } from './useOffloadDay'
import { useWizardStateMachine, type WizardStep } from './useWizardStateMachine'
import { useStepTexts, WizardSlate } from './WizardSlate'

interface WizardProps {
  address: OffloadAddress
  dataProject: DataProject | undefined
}

/** From a production to copied cards in seven steps; what the day before has answered already is checked. */
export function DataManagementPageV2({ address, dataProject }: WizardProps) {
  const { t } = useTranslation()
  useShootingDays(dataProject?.id ?? '')
  const found = address.dayId ? findShootingDay(address.dayId) : undefined
  // A day in the address that belongs to another production counts as no day, so its folders and
  // cards can't appear under the wrong name.
  const day = found?.dataProjectId === dataProject?.id ? found : undefined
  const offload = useOffloadDay(dataProject, day)
  const creation = useCreateFolders()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const { folders, canCopy, online, hasFolders } = offload
  const [announcement, setAnnouncement] = useState('')
  const texts = useStepTexts(offload)

  // The guards are closures over this render's values, so they judge by the folders and drives as
  // they are now.
  const wizard = useWizardStateMachine({
    initialStep: address.step,
    guards: {
      'shooting-day': () => dataProject !== undefined,
      'folder-structure': () => day !== undefined,
      // Folders that are not built yet (null) and folders with issues both keep this closed.
      review: () => folders?.ok === true,
      // Where copying isn't possible here, no drive can be demanded, so this guard and the next
      // let pass. Otherwise one connected drive is enough for this one.
      create: () => !canCopy || online.length > 0,
      // Stricter than the guard before: hasFolders wants at least one connected drive and no
      // folder missing on any connected one. With two drives online, one lacking a folder, this
      // stays closed.
      transfer: () => !canCopy || hasFolders,
    },
  })
  const { step, steps, stepIndex } = wizard
  // Runs after the machine has accepted a step. The position is counted from one for the listener,
  // so index 0 is read out as step 1.
  const show = (id: WizardStep) => {
    setAnnouncement(
      t('dataManagement.wizard.announce', 'Step {position} of {count}: {name}', {
        position: steps.indexOf(id) + 1,
        count: steps.length,
        name: texts[id].name,
      }),
    )
    address.change({ step: id })
  }
  // A refused step leaves address and announcement untouched. The result is handed back so that a
  // step's form can tell whether it was left.
  const goTo = (id: WizardStep) => {
    const hasMoved = wizard.goToStep(id)
    if (hasMoved) show(id)
    return hasMoved
  }
  // With all folders in place the next card is what somebody came for.
  const isCreated = creation.creation?.isWhole === true && hasFolders
  // An effect event sees the latest step without making it a dependency; otherwise going back to
  // one of these two steps would at once throw somebody forward again. On other steps nobody is
  // moved.
  const moveOn = useEffectEvent(() => {
    if (step === 'shooting-day' || step === 'create') goTo('transfer')
  })
  // Fires when the folders become complete, not on each render after that.
  useEffect(() => {
    if (isCreated) moveOn()
  }, [isCreated])

  const title = day
    ? t('dataManagement.dayNumber', 'Day {number}', { number: day.shootDayNumber })
    : t('dataManagement.copyCard', 'Copy card')
  useTopLine({ title, subtitle: dataProject?.name, parent: '/data-management' })

  // The action is offered only here, where a day is open and its own step is showing.
  const isOnDay = day !== undefined && step === 'shooting-day'
  const otherDay = {
    icon: CalendarPlus,
    label: t('dataManagement.day.other', 'Another day'),
    // Dropping the day makes isOpenDay false, and the page falls back to NewDayStep.
    onClick: () => address.change({ dayId: undefined }, { atOnce: true }),
  }

  return (
    <>
      <PageHeader
        title={title}
        subtitle={dataProject?.name}
        actions={
          isOnDay &&
          isWide && (
            <Button icon={otherDay.icon} onClick={otherDay.onClick}>
              {otherDay.label}
            </Button>
          )
        }
      />
      <TopLineActions>{isOnDay && <IconButton {...otherDay} />}</TopLineActions>
      <p className="sr-only" aria-live="polite">
        {announcement}
      </p>
      <WizardSlate texts={texts} wizard={wizard} onGo={goTo} />
      {!isOpenDay(offload) || stepIndex === 0 ? (
        <StepLayout>
          {dataProject && stepIndex > 0 ? (
            <NewDayStep
              dataProject={dataProject}
              onDay={(id) => {
                address.change({ dayId: id }, { atOnce: true })
              }}
            />
          ) : (
            <ProjectStep
              dataProject={dataProject}
              onChoose={(id) => {
                // Another production begins the steps anew, the same one goes on.
                if (id === dataProject?.id) wizard.goToStep('shooting-day')
                // The day is cleared even when the same production is chosen again, so the next
                // step asks for a day.
                address.change({ dataProjectId: id, dayId: undefined, step: 'shooting-day' })
              }}
            />
          )}
        </StepLayout>
      ) : (
        <DaySteps {...{ step, offload, goTo, creation, address }} />
      )}
      <VolumeDialog />
    </>
  )
}

interface DayStepsProps {
  step: WizardStep
  /**
   * Narrowed by isOpenDay before this is rendered, so the steps can use production and day without
   * checking for undefined.
   */
  offload: OpenDay
  goTo: (step: WizardStep) => boolean
  creation: ReturnType<typeof useCreateFolders>
  address: OffloadAddress
}

function DaySteps({ step, offload, goTo, creation, address }: DayStepsProps) {
  const common = { offload, goTo }
  switch (step) {
    // The page draws ProjectStep itself while the first step is current; the case is here so that
    // the switch covers that step too.
    case 'data-project':
      return null
    case 'shooting-day':
      return <ShootingDayStep {...common} creation={creation} />
    case 'folder-structure':
      return <FolderStep {...common} />
    case 'review':
      return <ReviewStep {...common} />
    case 'drives':
      return <DrivesStep {...common} />
    case 'create':
      return <CreateStep {...common} creation={creation} />
    case 'transfer':
      return (
        <TransferStep {...common} cardId={address.cardId} onCard={(cardId) => address.change({ cardId })} />
      )
  }
}
