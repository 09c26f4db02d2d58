/*
 * Holds the colour input that the page design shares, and the style form for a single block. Both
 * treat undefined as "no own value", which lets the standard show through. The form merges each
 * change into the current style, drops what is unset and reports the whole result, or undefined
 * when nothing is left, so a block without a style of its own carries no empty object.
 */
import type { BlockStyle } from '@/data/pdf-templates'
import { useTranslation } from '@/i18n'
import { Button, Field, Select } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'

interface ColorFieldProps {
  label: string
  /**
   * Undefined while the standard holds. The Standard button, which clears the colour, appears only
   * when there is one to clear; otherwise the same word stands there as plain text.
   */
  value: string | undefined
  /** The value that holds without an own one. */
  usual?: string
  /**
   * A picked colour arrives as the string of the browser's colour input; undefined asks to remove
   * it.
   */
  onChange: (color: string | undefined) => void
}

/** Chooses a colour, or none of its own. */
export function ColorField({ label, value, usual = BRAND_NAVY, onChange }: ColorFieldProps) {
  const { t } = useTranslation()
  return (
    <Field label={label}>
      {(control) => (
        <span className="flex items-center gap-2">
          <input
            {...control}
            type="color"
            className="color-input"
            value={value ?? usual}
            onChange={({ target }) => onChange(target.value)}
          />
          {value ? (
            <Button size="sm" variant="quiet" onClick={() => onChange(undefined)}>
              {t('layoutDesigner.standard', 'Standard')}
            </Button>
          ) : (
            <span className="muted">{t('layoutDesigner.standard', 'Standard')}</span>
          )}
        </span>
      )}
    </Field>
  )
}

interface StyleFieldsProps {
  style: BlockStyle
  /** Undefined once no field says anything. */
  onChange: (style: BlockStyle | undefined) => void
}

/** The look of one block alone; it wins over that of the page. */
export function StyleFields({ style, onChange }: StyleFieldsProps) {
  const { t } = useTranslation()
  // Takes one or more fields, where undefined means remove. Number fields give null when emptied,
  // and the empty alignment option gives '', so the callers turn both into undefined first.
  const set = (changes: { [Name in keyof BlockStyle]: BlockStyle[Name] | undefined }) => {
    // Only undefined is dropped, so a space of 0 stays as a real setting. From { fontSize: 12,
    // marginTop: 0 }, clearing the font size leaves { marginTop: 0 }; clearing that as well leaves
    // nothing, and undefined is reported.
    const next = Object.entries({ ...style, ...changes }).filter(([, value]) => value !== undefined)
    onChange(next.length ? Object.fromEntries(next) : undefined)
  }
  return (
    <>
      <h3>{t('layoutDesigner.blockStyle', 'Only here')}</h3>
      <NumberField
        label={t('layoutDesigner.pageDesign.fontSize', 'Font size')}
        value={style.fontSize}
        unit="pt"
        step={0.5}
        onChange={(size) => set({ fontSize: size ?? undefined })}
      />
      <ColorField
        label={t('layoutDesigner.color', 'Color')}
        value={style.color}
        onChange={(color) => set({ color })}
      />
      <Select
        label={t('layoutDesigner.alignment', 'Alignment')}
        value={style.alignment ?? ''}
        onChange={(alignment) => set({ alignment: alignment || undefined })}
        options={[
          { value: '', label: t('layoutDesigner.standard', 'Standard') },
          { value: 'left', label: t('layoutDesigner.align.left', 'Left') },
          { value: 'center', label: t('layoutDesigner.align.center', 'Center') },
          { value: 'right', label: t('layoutDesigner.align.right', 'Right') },
        ]}
      />
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          label={t('layoutDesigner.spaceAbove', 'Space above')}
          value={style.marginTop}
          unit="pt"
          onChange={(marginTop) => set({ marginTop: marginTop ?? undefined })}
        />
        <NumberField
          label={t('layoutDesigner.spaceBelow', 'Space below')}
          value={style.marginBottom}
          unit="pt"
          onChange={(marginBottom) => set({ marginBottom: marginBottom ?? undefined })}
        />
      </div>
    </>
  )
}
