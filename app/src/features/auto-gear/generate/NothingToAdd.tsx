/*
 * Picks the message for a proposal without entries. The checks run from the most basic gap to the
 * most specific: no camera, then gear that rules did produce, then a missing battery or monitor,
 * and last rules that ask for nothing. The order matters, since each later message takes for
 * granted that the earlier ones do not apply.
 */
import type { GearGeneration } from '@/data/auto-gear'
import { allCameraPackages } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { ButtonLink, EmptyState } from '@/shared/components'
import type { Project } from '@/types'

interface NothingToAddProps {
  project: Project
  generation: GearGeneration
}

/** Why rules add nothing: all is there, or they lack the devices from which gear follows. */
export function NothingToAdd({ project, generation }: NothingToAddProps) {
  const { t } = useTranslation()
  // A package without a camera does not count here, even if it has a battery or a monitor.
  const cameras = allCameraPackages(project).filter(({ camera }) => camera)
  const toPackage = (
    <ButtonLink to="?tab=camera-package">{t('autoGear.generate.toPackage', 'Camera Package')}</ButtonLink>
  )
  if (!cameras.length) {
    return (
      <EmptyState
        illustration="case"
        title={t('autoGear.generate.noCamera', 'Choose a camera first')}
        description={t(
          'autoGear.generate.noCameraText',
          'Chargers, cables and card readers follow from the devices in your camera packages.',
        )}
      >
        {toPackage}
      </EmptyState>
    )
  }
  // If some rule produced gear and still nothing is proposed, there is nothing left to add. This
  // comes before the check for devices, so a camera with a monitor but no battery can also read as
  // complete.
  if (generation.evaluation.evaluationTrace.some(({ produced }) => produced.length)) {
    return (
      <EmptyState
        illustration="list"
        title={t('autoGear.generate.complete', 'Nothing is missing')}
        description={t(
          'autoGear.generate.completeText',
          'Everything that your rules ask for is on the gear list.',
        )}
      />
    )
  }
  // One package with a battery is enough. Of two cameras, one with a battery and neither with a
  // monitor, the message asks for the monitor alone.
  const lacksBattery = !cameras.some(({ battery }) => battery)
  const lacksMonitor = !cameras.some(({ monitor }) => monitor)
  if (!lacksBattery && !lacksMonitor) {
    return (
      <EmptyState
        illustration="list"
        title={t('autoGear.generate.noRule', 'No rule asks for anything yet')}
        description={t(
          'autoGear.generate.noRuleText',
          'See which rules are on, and what each of them waits for.',
        )}
      >
        <ButtonLink to="?tab=auto-gear">{t('autoGear.generate.toRules', 'Auto Gear')}</ButtonLink>
      </EmptyState>
    )
  }
  // At least one of the two is missing here, so the last branch can only mean the monitor.
  return (
    <EmptyState
      illustration="case"
      title={
        lacksBattery && lacksMonitor
          ? t('autoGear.generate.noBoth', 'Choose a battery and a monitor next')
          : lacksBattery
            ? t('autoGear.generate.noBattery', 'Choose a battery next')
            : t('autoGear.generate.noMonitor', 'Choose a monitor next')
      }
      description={t(
        'autoGear.generate.nextText',
        'Chargers follow from the battery, cables and sun hoods from the monitor.',
      )}
    >
      {toPackage}
    </EmptyState>
  )
}
