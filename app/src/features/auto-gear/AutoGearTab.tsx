import { useCallback, useEffect, useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { updateProject, useProject } from '@/core/projects'
import { usePreference } from '@/core/state'
import { ruleName } from '@/data/auto-gear'
import { computeGlobalRulesHash } from '@/data/auto-gear/services/globalRulesStore'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, Notice } from '@/shared/components'
import { GearSourceStep } from '@/shared/components/projects/GearSourceButton'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { ownValue } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { generateGear } from './gearSources'
import { useRunNow } from './generate/useRunNow'
import { PresetMenu } from './presets/PresetMenu'
import { asksForOther, type RuleOutcome, ruleOutcomes } from './ruleOutcomes'
import { RuleBoard } from './rules/RuleBoard'
import { useRuleManager } from './rules/useRuleManager'
import { hardwarePreference, useAutoGearGeneration } from './useAutoGearGeneration'
import { useAutoGearRules, useGlobalRules } from './useAutoGearRules'
import { useAutoGearStaleRules } from './useAutoGearStaleRules'

/** The rules that count in a project, with what each of them asks for now. */
export default function AutoGearTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const manager = useRuleManager(projectId)
  const generation = useAutoGearGeneration(projectId)
  const outcomes = useMemo(() => ruleOutcomes(generation), [generation])
  const { runNow, doubtful, confirm, cancel } = useRunNow(projectId)
  return (
    <>
      <RuleBoard
        manager={manager}
        outcomes={outcomes}
        onRunNow={runNow}
        actions={<PresetMenu manager={manager} />}
        notice={<Changes projectId={projectId} outcomes={outcomes} />}
      />
      <GearSourceStep source={generateGear} projectId={projectId} />
      <ConfirmDialog
        isOpen={!!doubtful}
        title={t('autoGear.run.anyway', 'Run it anyway?')}
        message={
          doubtful &&
          (doubtful.enabled
            ? t('autoGear.run.noMatch', 'The conditions of {name} do not hold in this project.', {
                name: ruleName(doubtful, t),
              })
            : t('autoGear.run.off', '{name} is switched off.', { name: ruleName(doubtful, t) }))
        }
        confirmText={t('autoGear.run.now', 'Run now')}
        onConfirm={confirm}
        onCancel={cancel}
      />
    </>
  )
}

/** Says what changed since the project's rules were looked at last. */
function Changes({ projectId, outcomes }: { projectId: string; outcomes: ReadonlyMap<string, RuleOutcome> }) {
  const { t } = useTranslation()
  const activeProject = useProject(projectId)
  const { deviceCatalog } = useDeviceContext()
  const { rules, isOwn, isLoaded } = useAutoGearRules(projectId)
  const { value: shared } = useGlobalRules()
  // Each person has global rules of their own, and the project remembers one state of them: the owner's.
  const { isOwner } = useProjectAccess(projectId)
  const followsMine = isLoaded && !isOwn && isOwner
  const globalHardwareDefaults = usePreference<unknown>(hardwarePreference, undefined)
  const onUpdateProject = useCallback(
    (update: (project: Project) => Project) =>
      void updateProject(projectId, update, { skipHistory: true, keepLastEdited: true }),
    [projectId],
  )
  const { staleRuleIds, hasGlobalChanges, dismissGlobalChanges, dismissStaleWarning } = useAutoGearStaleRules(
    {
      activeProject,
      onUpdateProject,
      deviceCatalog,
      effectiveRules: rules,
      currentGlobalHash: useMemo(() => computeGlobalRulesHash(shared), [shared]),
      globalHardwareDefaults,
    },
  )
  const isFirstVisit = followsMine && !ownValue(activeProject?.autoGearMeta, 'lastSeenGlobalRulesHash')
  useEffect(() => {
    if (isFirstVisit) dismissGlobalChanges()
  }, [isFirstVisit, dismissGlobalChanges])

  if (hasGlobalChanges && followsMine) {
    return (
      <Notice
        title={t('autoGear.changes.global', 'Your rules changed since this project saw them last')}
        onClose={dismissGlobalChanges}
      >
        {t('autoGear.changes.globalText', 'Nothing was added by itself. Generate gear to see what is new.')}
      </Notice>
    )
  }
  const names = rules
    .filter(({ id }) => staleRuleIds.includes(id) && asksForOther(outcomes.get(id)))
    .map((rule) => ruleName(rule, t))
  if (!names.length) return null
  return (
    <Notice
      title={t('autoGear.changes.project', 'The project changed, and rules ask for other gear')}
      onClose={dismissStaleWarning}
    >
      {names.join(', ')}
    </Notice>
  )
}
