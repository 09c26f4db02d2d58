/*
 * Edits one condition of a rule: the operator that joins it to the others, its type, and the
 * answer that fits this type. `TriggerFields` draws the frame and decides whether the type is
 * known; `AnswerFields` then picks the controls by type and match mode. Each change goes up as a
 * new trigger, with the other fields kept. A change of type is the exception: it starts again from
 * a normalized trigger that takes over nothing but the operator.
 */
import { Trash2 } from 'lucide-react'
import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import {
  type AutoGearTrigger,
  type LogicOperator,
  matchModeLabel,
  normalizeTrigger,
  numericTriggerTypes,
  operatorWord,
  TRIGGER_TYPES,
  type TriggerTypeKey,
  triggerLabel,
  unknownCondition,
} from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { IconButton, NumberInput, Select } from '@/shared/components'
import { WeightField } from '@/shared/components/WeightField'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { triggerChoices } from './triggerChoices'
import { ValuesField } from './ValuesField'
import './TriggerFields.css'

interface TriggerFieldsProps {
  trigger: AutoGearTrigger
  /**
   * The first condition has nothing before it to join, so it shows "When" in place of the operator
   * select.
   */
  isFirst: boolean
  /**
   * Gives the choices access to the project's crew; without it a crew condition still accepts
   * typed names.
   */
  projectId?: string
  onChange: (trigger: AutoGearTrigger) => void
  /**
   * If absent, there is no remove button, so the parent can keep a condition from being taken
   * away.
   */
  onRemove?: () => void
}

const operators: LogicOperator[] = ['and', 'or', 'not', 'xor']
/**
 * Shown behind the number field; a numeric type without an entry has no unit.
 */
const units: Partial<Record<TriggerTypeKey, string>> = { recordingFrameRate: 'fps' }
/**
 * `Object.keys` is typed as plain strings, hence the cast. The order of the table is the order in
 * the select.
 */
const types = Object.keys(TRIGGER_TYPES) as TriggerTypeKey[]

/** One condition: how it joins the others, what it asks for, and the answer that counts. */
export function TriggerFields({ trigger, isFirst, projectId, onChange, onRemove }: TriggerFieldsProps) {
  const { t } = useTranslation()
  const { type, logicOperator } = trigger
  // Serves as flag and as text: when set, it is the placeholder of an empty type select. The
  // answer fields must then stay away, because they read the match modes of the type from
  // `TRIGGER_TYPES` and would throw for a type without an entry.
  const unknown = unknownCondition(trigger)
  return (
    <li className="trigger">
      {isFirst ? (
        <span className="muted join">{t('autoGear.summary.when', 'When')}</span>
      ) : (
        <Select
          className="join"
          aria-label={t('autoGear.editor.operator', 'Joined by')}
          value={logicOperator}
          onChange={(next) => onChange({ ...trigger, logicOperator: next })}
          options={operators.map((value) => ({ value, label: operatorWord(value) }))}
        />
      )}
      <Select
        className="type"
        aria-label={t('autoGear.editor.type', 'Condition')}
        value={unknown ? null : type}
        placeholder={unknown}
        // The answers belong to the old question, so they go with it.
        onChange={(next) => onChange(normalizeTrigger({ type: next, logicOperator }))}
        options={types.map((value) => ({ value, label: triggerLabel(t, value) }))}
      />
      {unknown ? (
        <small className="muted unknown">
          {t('autoGear.editor.unknown', 'Unknown to this version: choose another one.')}
        </small>
      ) : (
        <AnswerFields {...{ trigger, projectId, onChange }} />
      )}
      {onRemove && (
        <IconButton
          data-edits
          icon={Trash2}
          className="remove"
          label={t('autoGear.editor.removeCondition', 'Remove condition')}
          onClick={onRemove}
        />
      )}
    </li>
  )
}

/**
 * Draws the controls for a known type. A camera weight has its own field, other numeric types get
 * a number field, and the values appear for the modes "any" and "all", except for "always", which
 * asks nothing. An emptied number is stored as 0: the browser gives NaN for an empty field, and
 * NaN || 0 is 0.
 */
function AnswerFields({
  trigger,
  projectId,
  onChange,
}: Pick<TriggerFieldsProps, 'trigger' | 'projectId' | 'onChange'>) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const project = useProject(projectId)
  const { type, matchMode, values, numericValue } = trigger
  // A type with a single mode leaves nothing to choose, so the comparison select is left out.
  const modes = TRIGGER_TYPES[type].matchModes
  const label = triggerLabel(t, type)
  // Collecting the choices can walk through whole device tables, so it is repeated only when type,
  // catalogue or project changes, not with each typed answer.
  const choices = useMemo(() => triggerChoices(type, deviceCatalog, project), [type, deviceCatalog, project])
  return (
    <>
      {modes.length > 1 && (
        <Select
          className="mode"
          aria-label={t('autoGear.editor.mode', 'Comparison')}
          value={matchMode}
          onChange={(next) => onChange({ ...trigger, matchMode: next })}
          options={modes.map((value) => ({ value, label: matchModeLabel(t, value) }))}
        />
      )}
      {type === 'cameraWeight' && (
        <WeightField
          aria-label={label}
          value={numericValue}
          onChange={(weight) => onChange({ ...trigger, numericValue: weight ?? 0 })}
        />
      )}
      {numericTriggerTypes.has(type) && type !== 'cameraWeight' && (
        <span className="ui-field number">
          <NumberInput
            aria-label={label}
            min={0}
            step="any"
            inputMode="decimal"
            value={numericValue}
            onChange={(event) => onChange({ ...trigger, numericValue: event.target.valueAsNumber || 0 })}
          />
          {units[type] && <span className="muted">{units[type]}</span>}
        </span>
      )}
      {type !== 'always' && (matchMode === 'any' || matchMode === 'all') && (
        <ValuesField
          label={label}
          values={values.map(String)}
          choices={choices}
          onChange={(next) => onChange({ ...trigger, values: next })}
        />
      )}
    </>
  )
}
