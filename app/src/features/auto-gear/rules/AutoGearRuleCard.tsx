import { ArrowRight, Check, Ellipsis, TriangleAlert } from 'lucide-react'
import { memo, useMemo } from 'react'
import {
  type AutoGearRule,
  computedActionAbout,
  computedActionSource,
  failureText,
  ruleName,
  summarizeLogicBlock,
  summarizeTriggers,
} from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { IconButton, ToggleSwitch } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem } from '@/shared/components/SortableItem'
import { classNames } from '@/shared/utils/classNames'
import { formatQuantity } from '@/shared/utils/quantity'
import { isSameOutcome, type RuleOutcome, sumGear } from '../ruleOutcomes'
import './AutoGearRuleCard.css'

interface AutoGearRuleCardProps {
  rule: AutoGearRule
  /** Counted from 1 over all sections: the order in which rules run. */
  position: number
  /** What the rule does in the project; absent outside of one. */
  outcome?: RuleOutcome
  /** While the list shows only matches, their order means nothing. */
  canMove: boolean
  onToggle: (rule: AutoGearRule) => void
  onEdit: (rule: AutoGearRule) => void
  /** Opens the menu of the rule at its button. */
  onMenu: (rule: AutoGearRule, anchor: Element) => void
}

/** Every change runs all rules again; most of them still ask for the same. */
const isSame = (before: AutoGearRuleCardProps, after: AutoGearRuleCardProps): boolean =>
  (Object.keys(after) as (keyof AutoGearRuleCardProps)[]).every((key) =>
    key === 'outcome' ? isSameOutcome(before.outcome, after.outcome) : before[key] === after[key],
  )

const shownGear = 6

/** A rule as one line: where it stands, when it runs, what it adds, and whether it is on. */
export const AutoGearRuleCard = memo(function AutoGearRuleCard({
  rule,
  position,
  outcome,
  canMove,
  onToggle,
  onEdit,
  onMenu,
}: AutoGearRuleCardProps) {
  const { t } = useTranslation()
  const name = ruleName(rule, t)
  return (
    <SortableItem id={rule.id} disabled={!canMove} className={classNames('rule', !rule.enabled && 'is-off')}>
      {({ listeners }) => (
        <>
          <Grip
            className="desk"
            aria-label={t('autoGear.rules.move', 'Move {name}', { name })}
            disabled={!canMove}
            {...listeners}
          />
          <span className="ui-position">{position}</span>
          <div className="when">
            <button type="button" className="name" onClick={() => onEdit(rule)}>
              {name}
            </button>
            <Triggers rule={rule} />
            {rule.computedAction && <p className="muted">{computedActionSource(t, rule.computedAction)}</p>}
          </div>
          <ArrowRight className="arrow" aria-hidden="true" />
          <Effect rule={rule} outcome={outcome} />
          <State rule={rule} outcome={rule.enabled ? outcome : undefined} />
          <ToggleSwitch checked={rule.enabled} onChange={() => onToggle(rule)} aria-label={name} />
          <IconButton
            icon={Ellipsis}
            size="sm"
            aria-haspopup="menu"
            label={t('autoGear.rules.actions', 'Actions for {name}', { name })}
            onClick={(event) => onMenu(rule, event.currentTarget)}
          />
        </>
      )}
    </SortableItem>
  )
}, isSame)

function Triggers({ rule }: { rule: AutoGearRule }) {
  const { t } = useTranslation()
  const parts = useMemo(() => summarizeTriggers(rule.triggers, t), [rule.triggers, t])
  if (!parts.length)
    return <p className="muted">{t('autoGear.rules.noTrigger', 'Never, since it has no condition')}</p>
  // Most rules have no other condition: naming it would tell none from the next.
  if (rule.triggers.length === 1 && rule.triggers[0]?.type === 'always') return null
  return (
    <p>
      <span className="muted">{t('autoGear.summary.when', 'When')}</span>
      {parts.map(({ operator, text, values }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: triggers have no identity beyond their place
        <span key={index}>
          {operator && <b> {operator}</b>} {text}
          {values !== undefined && (
            <>
              {text && ' '}(<b>{values}</b>)
            </>
          )}
        </span>
      ))}
    </p>
  )
}

function Effect({ rule, outcome }: { rule: AutoGearRule; outcome?: RuleOutcome }) {
  const { t } = useTranslation()
  const gear = outcome?.gear.length ? outcome.gear : sumGear(rule.items)
  const blocks = outcome?.gear.length ? [] : (rule.logicBlocks ?? [])
  const more = gear.length - shownGear
  return (
    <div className="adds">
      {rule.action === 'remove' && <span className="muted">{t('autoGear.rules.removes', 'Removes')}</span>}
      {gear.slice(0, shownGear).map(({ name, quantity }) => (
        <span key={name}>
          <b>{formatQuantity(quantity)}×</b> {name}
        </span>
      ))}
      {more > 0 && <span className="muted">+{more}</span>}
      {blocks.map((block) => (
        <span key={block.id}>{summarizeLogicBlock(t, block)}</span>
      ))}
      {rule.computedAction && !gear.length && (
        <span className="muted">
          {outcome && rule.enabled
            ? t('autoGear.rules.nothingNow', 'Nothing for these cameras')
            : computedActionAbout(t, rule.computedAction)}
        </span>
      )}
    </div>
  )
}

function State({ rule, outcome }: { rule: AutoGearRule; outcome?: RuleOutcome }) {
  const { t } = useTranslation()
  if (outcome?.surplusCount) {
    return (
      <span className="state">
        {outcome.state === 'missing'
          ? t('autoGear.rules.changed', 'To change')
          : t('autoGear.rules.surplus', '{count} too many', { count: outcome.surplusCount })}
      </span>
    )
  }
  if (outcome?.state === 'listed') {
    return (
      <span className="state muted">
        <Check />
        {t('autoGear.rules.listed', 'On the list')}
      </span>
    )
  }
  if (outcome?.state === 'missing')
    return <span className="state">{t('autoGear.rules.missing', 'To add')}</span>
  if (outcome?.state === 'leaving')
    return <span className="state">{t('autoGear.rules.leaving', 'To remove')}</span>
  if (outcome?.state === 'error') {
    return (
      <span className="state warning" title={failureText(t, rule, outcome.errorMessage)}>
        <TriangleAlert />
        {t('autoGear.rules.failed', 'Failed')}
      </span>
    )
  }
  return <span className="state" />
}
