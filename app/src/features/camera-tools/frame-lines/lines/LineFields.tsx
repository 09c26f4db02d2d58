import { memo } from 'react'
import type { SensorMode } from '@/data/devices'
import {
  computeFrameLineMetrics,
  defaultColor,
  type FrameLine,
  lineLabel,
  lineStyles,
  readAspectRatio,
  thicknesses,
  wholeRatio,
  withAspectRatio,
} from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Select, TextField, ToggleSwitch } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { KeptValue, NumberField } from '../../kit'
import { SizeSlider } from '../SizeSlider'
import { ColorChoice } from './ColorChoice'
import { useLineTexts } from './lineTexts'
import { PictureLengthField } from './PictureLengthField'
import './LineFields.css'

interface LineFieldsProps {
  line: FrameLine
  lines: readonly FrameLine[]
  mode: SensorMode | undefined
  squeeze: number
  onChange: (id: string, fields: Partial<FrameLine>) => void
}

/** Everything about one line. */
export const LineFields = memo(function LineFields({
  line,
  lines,
  mode,
  squeeze,
  onChange,
}: LineFieldsProps) {
  const { t } = useTranslation()
  const { styles, widths } = useLineTexts()
  const change = (fields: Partial<FrameLine>) => onChange(line.id, fields)
  const others = lines.filter((other) => other !== line)
  const isLocked = line.aspectLock !== false
  const keepSize = () => {
    const { widthPx, heightPx } = computeFrameLineMetrics(mode, line, squeeze)
    change({ aspectLock: false, frameLineW: widthPx || undefined, frameLineH: heightPx || undefined })
  }
  const length = (name: 'frameLineW' | 'frameLineH' | 'offsetLeft' | 'offsetTop', label: string) => (
    <PictureLengthField
      label={label}
      mode={mode}
      isSigned={name.startsWith('offset')}
      value={line[name] ?? 0}
      onChange={(pixels) => change({ [name]: pixels || undefined })}
    />
  )
  return (
    <section className="frame-line-fields" aria-label={lineLabel(line)}>
      {isLocked ? (
        <>
          <div className="pair">
            <RatioField line={line} onChange={change} />
            <NameField line={line} onChange={change} />
          </div>
          <SizeSlider
            label={t('frameLineComposer.scale', 'Scale')}
            min={10}
            max={100}
            value={Math.round((line.scaling ?? 1) * 100)}
            onChange={(percent) => change({ scaling: percent / 100 })}
            text={t('frameLineComposer.percent', '{percent}%', {
              percent: Math.round((line.scaling ?? 1) * 100),
            })}
          />
        </>
      ) : (
        <>
          <NameField line={line} onChange={change} />
          <div className="pair">
            {length('frameLineW', t('frameLineComposer.width', 'Width'))}
            {length('frameLineH', t('frameLineComposer.height', 'Height'))}
          </div>
        </>
      )}
      <div className="pair">
        {length('offsetLeft', t('frameLineComposer.right', 'To the right'))}
        {length('offsetTop', t('frameLineComposer.below', 'Down'))}
      </div>
      {others.length > 0 && (
        <Select
          label={t('frameLineComposer.center', 'Centered in')}
          value={others.some(({ id }) => id === line.alignTo) ? (line.alignTo ?? '') : ''}
          options={[
            { value: '', label: t('frameLineComposer.picture', 'Picture') },
            ...others.map((other) => ({ value: other.id, label: lineLabel(other) })),
          ]}
          onChange={(id) => change({ alignTo: id || undefined })}
        />
      )}
      <ColorChoice value={line.color ?? defaultColor} onChange={(color) => change({ color })} />
      <div className="pair">
        <Select
          label={t('frameLineComposer.style', 'Line')}
          value={line.lineStyle ?? 'solid'}
          options={lineStyles.map((value) => ({ value, label: styles[value] }))}
          onChange={(lineStyle) => change({ lineStyle })}
        />
        <Select
          label={t('frameLineComposer.thickness', 'Thickness')}
          value={line.thickness ?? 'thin'}
          options={thicknesses.map((value) => ({ value, label: widths[value] }))}
          onChange={(thickness) => change({ thickness })}
        />
      </div>
      <ToggleSwitch
        label={t('frameLineComposer.shade', 'Darken the outside')}
        checked={Boolean(line.shaded)}
        onChange={() => change({ shaded: !line.shaded || undefined })}
      />
      <ToggleSwitch
        label={t('frameLineComposer.bySize', 'Type width and height')}
        checked={!isLocked}
        onChange={() => (isLocked ? keepSize() : change({ aspectLock: undefined }))}
      />
    </section>
  )
})

interface OwnFieldProps {
  line: FrameLine
  onChange: (fields: Partial<FrameLine>) => void
}

function RatioField({ line, onChange }: OwnFieldProps) {
  const { t, locale } = useTranslation()
  const decimal = numberFormat(locale, { maximumFractionDigits: 3 })
  return (
    <KeptValue value={line.aspectRatio ?? 1} onChange={(ratio) => onChange(withAspectRatio(line, ratio))}>
      {(kept) => (
        <NumberField
          label={t('frameLineComposer.byRatio', 'Aspect ratio')}
          {...kept}
          min={0.1}
          max={10}
          step={0.01}
          read={readAspectRatio}
          write={(ratio) => wholeRatio(ratio) ?? decimal.format(ratio)}
        />
      )}
    </KeptValue>
  )
}

function NameField({ line, onChange }: OwnFieldProps) {
  const { t } = useTranslation()
  return (
    <TextField
      label={t('frameLineComposer.name', 'Name')}
      placeholder={lineLabel({ aspectRatio: line.aspectRatio })}
      maxLength={60}
      value={line.formatName}
      onChange={(text) => onChange({ formatName: text || undefined })}
    />
  )
}
