import { Plus } from 'lucide-react'
import { useMemo } from 'react'
import {
  type AutoGearRule,
  type AutoGearTrigger,
  alwaysTrigger,
  autoRuleName,
  computedActionAbout,
  computedActionLabel,
  computedActions,
  type LogicBlock,
  normalizeTrigger,
  type RuleItem,
  ruleName,
} from '@/data/auto-gear'
import { type Translate, useTranslation } from '@/i18n'
import { Button, FormDialog, Segmented, Select, TextField } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { generateId } from '@/shared/utils/generateId'
import { gearIdeas } from './gearIdeas'
import { LogicBlockFields } from './LogicBlockFields'
import { RuleItemFields } from './RuleItemFields'
import { RulePreview } from './RulePreview'
import { TriggerFields } from './TriggerFields'
import './AutoGearRuleEditor.css'

interface AutoGearRuleEditorProps {
  rule: AutoGearRule
  /** Somebody else has deleted the rule. */
  isGone: boolean
  /** The project in which the rule is tried out. */
  projectId?: string
  onSave: (rule: AutoGearRule) => void
  onClose: () => void
}

/** "unknown" is what a newer version does; it stays until somebody chooses another. */
type Effect = 'add' | 'remove' | 'dynamic' | 'computed' | 'unknown'

/** Entries of a list that have no identity of their own, with one for the time of editing. */
interface Keyed<T> {
  key: string
  value: T
}
const keyed = <T,>(value: T): Keyed<T> => ({ key: generateId(), value })
/** Entries as the rule has them: after an edit elsewhere each keeps its place, and the focus stays in it. */
const keyedByPlace = <T,>(value: T, place: number): Keyed<T> => ({ key: String(place), value })
const changeAt = <T,>(list: Keyed<T>[], key: string, value: T): Keyed<T>[] =>
  list.map((entry) => (entry.key === key ? { key, value } : entry))
const without = <T,>(list: Keyed<T>[], key: string): Keyed<T>[] => list.filter((entry) => entry.key !== key)

const newItem = (name = ''): RuleItem => ({ name, qty: 1, category: 'Camera Accessories', notes: '' })
const newBlock = (): LogicBlock => ({
  id: generateId(),
  sources: [{ collection: 'cameras', multiplier: 1 }],
  rounding: 'ceil',
  target: { kind: 'fixed', name: '', category: 'Camera Accessories' },
})

interface RuleValues {
  name: string
  triggers: Keyed<AutoGearTrigger>[]
  effect: Effect
  items: Keyed<RuleItem>[]
  blocks: LogicBlock[]
  computedAction: string
}

function toRule(
  rule: AutoGearRule,
  { name, triggers, effect, items, blocks, computedAction }: RuleValues,
  t: Translate,
): AutoGearRule {
  const { computedAction: _, logicBlocks, unknown, ...rest } = rule
  const isNamed = name.trim() && name !== ruleName(rule, t)
  const common = {
    name: isNamed || !name.trim() ? name.trim() : rule.name,
    triggers: triggers.map(({ value }) => value),
  }
  if (effect === 'unknown') return { ...rule, ...common }
  return {
    ...rest,
    ...common,
    action: effect === 'computed' ? 'add' : effect,
    items:
      effect === 'add' || effect === 'remove'
        ? items.map(({ value }) => value).filter((item) => item.name.trim())
        : [],
    ...(effect === 'computed' && { computedAction }),
    ...(effect === 'dynamic' && {
      logicBlocks: blocks.filter(({ target }) => target.kind !== 'fixed' || target.name?.trim()),
    }),
  }
}

function problemOf({ triggers, computedAction, unknown, items, logicBlocks }: AutoGearRule, t: Translate) {
  if (!triggers.length) return t('autoGear.editor.needsCondition', 'Add a condition, or the rule never runs.')
  if (!computedAction && !unknown && !items.length && !logicBlocks?.length)
    return t('autoGear.editor.needsGear', 'Name the gear that the rule is about.')
  return undefined
}

/** When a rule runs and what it does then, with its result in the open project. */
export default function AutoGearRuleEditor({
  rule,
  isGone,
  projectId,
  onSave,
  onClose,
}: AutoGearRuleEditorProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { find, findByName } = useNewRows()
  const isName = (text: string) => findByName(text) !== undefined
  const first = useMemo(
    () => ({
      name: rule.name ? ruleName(rule, t) : '',
      triggers: rule.triggers.map(keyedByPlace),
      effect: (rule.computedAction ? 'computed' : rule.unknown ? 'unknown' : rule.action) as Effect,
      items: (rule.items.length ? rule.items : [newItem()]).map(keyedByPlace),
      blocks: rule.logicBlocks ?? [newBlock()],
      computedAction: rule.computedAction ?? 'suggestChargers',
    }),
    [rule, t],
  )
  const form = useDraft<RuleValues, AutoGearRule>(first, {
    name: `rule:${rule.id}`,
    fieldsOf: (values) => toRule(rule, values, t),
    check: (values) => ({ name: problemOf(toRule(rule, values, t), t) }),
    save: (_, whole) => onSave(whole),
  })
  const { set } = form
  const { name, triggers, effect, items, blocks, computedAction } = form.values

  const { values } = form
  const draft = useMemo(() => toRule(rule, values, t), [rule, values, t])
  const ideas = useMemo(
    () => (effect === 'add' ? gearIdeas(draft, deviceCatalog) : []),
    [draft, deviceCatalog, effect],
  )
  const problem = problemOf(draft, t)
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      onClose={onClose}
      width={820}
      className="rule-editor"
      title={
        rule.name || rule.items.length
          ? t('autoGear.rules.edit', 'Edit rule')
          : t('autoGear.rules.new', 'New rule')
      }
      summary={
        form.faults.name ? (
          <span className="error" role="alert">
            {form.faults.name}
          </span>
        ) : (
          projectId && !problem && <RulePreview rule={draft} projectId={projectId} />
        )
      }
    >
      <TextField
        label={t('autoGear.presets.name', 'Name')}
        placeholder={autoRuleName(draft, t)}
        value={name}
        onChange={(text) => set({ name: text })}
      />
      <section>
        <h3>{t('autoGear.editor.conditions', 'Conditions')}</h3>
        <ul>
          {triggers.map(({ key, value }, index) => (
            <TriggerFields
              key={key}
              trigger={value}
              isFirst={index === 0}
              projectId={projectId}
              onChange={(next: AutoGearTrigger) => set({ triggers: changeAt(triggers, key, next) })}
              onRemove={triggers.length > 1 ? () => set({ triggers: without(triggers, key) }) : undefined}
            />
          ))}
        </ul>
        <Button
          data-edits
          size="sm"
          variant="quiet"
          icon={Plus}
          onClick={() =>
            set({
              triggers: [...triggers, keyed(triggers.length ? normalizeTrigger({}) : alwaysTrigger())],
            })
          }
        >
          {t('autoGear.editor.addCondition', 'Add condition')}
        </Button>
      </section>
      <section>
        <h3>{t('autoGear.editor.effect', 'What it does')}</h3>
        <Segmented<Effect>
          label={t('autoGear.editor.effect', 'What it does')}
          value={effect}
          onChange={(next) => set({ effect: next })}
          segments={[
            { value: 'add', label: t('autoGear.editor.add', 'Add gear') },
            { value: 'computed', label: t('autoGear.rules.smart', 'Smart') },
            { value: 'dynamic', label: t('autoGear.editor.count', 'Count') },
            { value: 'remove', label: t('autoGear.editor.remove', 'Remove gear') },
          ]}
        />
        {effect === 'unknown' && (
          <p className="muted">
            {t('autoGear.editor.unknown', 'Unknown to this version: choose another one.')}
          </p>
        )}
        {effect === 'computed' && (
          <Select
            label={t('autoGear.editor.action', 'Work out from the camera packages')}
            hint={computedActionAbout(t, computedAction)}
            value={Object.hasOwn(computedActions, computedAction) ? computedAction : null}
            placeholder={computedAction}
            onChange={(action) => set({ computedAction: action })}
            options={Object.keys(computedActions).map((value) => ({
              value,
              label: computedActionLabel(t, value),
            }))}
          />
        )}
        {(effect === 'add' || effect === 'remove') && (
          <>
            <ul>
              {items.map(({ key, value }) => (
                <RuleItemFields
                  key={key}
                  item={value}
                  isNameOnly={effect === 'remove'}
                  suggest={find}
                  isName={isName}
                  onChange={(next) => set({ items: changeAt(items, key, next) })}
                  onRemove={() => set({ items: without(items, key) })}
                />
              ))}
            </ul>
            <div className="line ideas">
              <Button
                data-edits
                size="sm"
                variant="quiet"
                icon={Plus}
                onClick={() => set({ items: [...items, keyed(newItem())] })}
              >
                {t('autoGear.editor.addGear', 'Add gear')}
              </Button>
              {ideas.map((idea) => (
                <Button
                  data-edits
                  key={idea}
                  size="sm"
                  onClick={() =>
                    set({ items: [...items.filter(({ value }) => value.name.trim()), keyed(newItem(idea))] })
                  }
                >
                  {idea}
                </Button>
              ))}
            </div>
          </>
        )}
        {effect === 'remove' && (
          <p className="muted">
            {t(
              'autoGear.editor.removeHint',
              'Only gear that rules added leaves the list, never what you entered.',
            )}
          </p>
        )}
        {effect === 'dynamic' && (
          <>
            <ul>
              {blocks.map((block) => (
                <LogicBlockFields
                  key={block.id}
                  block={block}
                  suggest={find}
                  onChange={(next) =>
                    set({ blocks: blocks.map((other) => (other.id === block.id ? next : other)) })
                  }
                  onRemove={() => set({ blocks: blocks.filter(({ id }) => id !== block.id) })}
                />
              ))}
            </ul>
            <Button
              data-edits
              size="sm"
              variant="quiet"
              icon={Plus}
              onClick={() => set({ blocks: [...blocks, newBlock()] })}
            >
              {t('autoGear.editor.addGear', 'Add gear')}
            </Button>
          </>
        )}
      </section>
    </FormDialog>
  )
}
