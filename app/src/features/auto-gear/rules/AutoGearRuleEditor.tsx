import { Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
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
import { useTranslation } from '@/i18n'
import { Button, Dialog, DiscardDialog, Segmented, Select, TextField } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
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
  /** The project in which the rule is tried out. */
  projectId?: string
  onSave: (rule: AutoGearRule) => void
  onClose: () => void
}

type Effect = 'add' | 'remove' | 'dynamic' | 'computed'

/** Entries of a list that have no identity of their own, with one for the time of editing. */
interface Keyed<T> {
  key: string
  value: T
}
const keyed = <T,>(value: T): Keyed<T> => ({ key: generateId(), value })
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

/** When a rule runs and what it does then, with its result in the open project. */
export default function AutoGearRuleEditor({ rule, projectId, onSave, onClose }: AutoGearRuleEditorProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { find } = useNewRows()
  const [name, setName] = useState(() => (rule.name ? ruleName(rule, t) : ''))
  const [triggers, setTriggers] = useState(() => rule.triggers.map(keyed))
  const [effect, setEffect] = useState<Effect>(rule.computedAction ? 'computed' : rule.action)
  const [items, setItems] = useState(() => (rule.items.length ? rule.items : [newItem()]).map(keyed))
  const [blocks, setBlocks] = useState(() => rule.logicBlocks ?? [newBlock()])
  const [computedAction, setComputedAction] = useState(rule.computedAction ?? 'suggestChargers')
  const [isTried, setIsTried] = useState(false)

  const draft = useMemo((): AutoGearRule => {
    const { computedAction: _, logicBlocks, ...rest } = rule
    const isNamed = name.trim() && name !== ruleName(rule, t)
    return {
      ...rest,
      name: isNamed || !name.trim() ? name.trim() : rule.name,
      triggers: triggers.map(({ value }) => value),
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
  }, [rule, name, triggers, effect, items, blocks, computedAction, t])

  const text = JSON.stringify(draft)
  const [firstText] = useState(text)
  const [isAsking, setIsAsking] = useState(false)

  const ideas = useMemo(
    () => (effect === 'add' ? gearIdeas(draft, deviceCatalog) : []),
    [draft, deviceCatalog, effect],
  )
  const problem = !draft.triggers.length
    ? t('autoGear.editor.needsCondition', 'Add a condition, or the rule never runs.')
    : effect !== 'computed' && !draft.items.length && !draft.logicBlocks?.length
      ? t('autoGear.editor.needsGear', 'Name the gear that the rule is about.')
      : undefined

  return (
    <Dialog
      isOpen
      onClose={() => (text === firstText ? onClose() : setIsAsking(true))}
      keepOpenOutside
      width={820}
      className="rule-editor"
      title={
        rule.name || rule.items.length
          ? t('autoGear.rules.edit', 'Edit rule')
          : t('autoGear.rules.new', 'New rule')
      }
      onSubmit={() => (problem ? setIsTried(true) : onSave(draft))}
      summary={
        isTried && problem ? (
          <span className="error" role="alert">
            {problem}
          </span>
        ) : (
          projectId && !problem && <RulePreview rule={draft} projectId={projectId} />
        )
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary">
            {t('ui.save', 'Save')}
          </Button>
        </>
      }
    >
      <TextField
        label={t('autoGear.presets.name', 'Name')}
        placeholder={autoRuleName(draft, t)}
        value={name}
        onChange={setName}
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
              onChange={(next: AutoGearTrigger) => setTriggers(changeAt(triggers, key, next))}
              onRemove={triggers.length > 1 ? () => setTriggers(without(triggers, key)) : undefined}
            />
          ))}
        </ul>
        <Button
          size="sm"
          variant="quiet"
          icon={Plus}
          onClick={() =>
            setTriggers([...triggers, keyed(triggers.length ? normalizeTrigger({}) : alwaysTrigger())])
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
          onChange={setEffect}
          segments={[
            { value: 'add', label: t('autoGear.editor.add', 'Add gear') },
            { value: 'computed', label: t('autoGear.rules.smart', 'Smart') },
            { value: 'dynamic', label: t('autoGear.editor.count', 'Count') },
            { value: 'remove', label: t('autoGear.editor.remove', 'Remove gear') },
          ]}
        />
        {effect === 'computed' && (
          <Select
            label={t('autoGear.editor.action', 'Work out from the camera packages')}
            hint={computedActionAbout(t, computedAction)}
            value={computedAction}
            onChange={setComputedAction}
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
                  onChange={(next) => setItems(changeAt(items, key, next))}
                  onRemove={() => setItems(without(items, key))}
                />
              ))}
            </ul>
            <div className="line ideas">
              <Button
                size="sm"
                variant="quiet"
                icon={Plus}
                onClick={() => setItems([...items, keyed(newItem())])}
              >
                {t('autoGear.editor.addGear', 'Add gear')}
              </Button>
              {ideas.map((idea) => (
                <Button
                  key={idea}
                  size="sm"
                  onClick={() =>
                    setItems([...items.filter(({ value }) => value.name.trim()), keyed(newItem(idea))])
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
                    setBlocks(blocks.map((other) => (other.id === block.id ? next : other)))
                  }
                  onRemove={() => setBlocks(blocks.filter(({ id }) => id !== block.id))}
                />
              ))}
            </ul>
            <Button size="sm" variant="quiet" icon={Plus} onClick={() => setBlocks([...blocks, newBlock()])}>
              {t('autoGear.editor.addGear', 'Add gear')}
            </Button>
          </>
        )}
      </section>
      <DiscardDialog isOpen={isAsking} onGoOn={() => setIsAsking(false)} onDiscard={onClose} />
    </Dialog>
  )
}
