/*
 * Edits the fields of the page style one by one and keeps no state of its own. Each control
 * reports its field name with the new value, and the owner builds the next page style from that.
 * What the controls show for an unset field, such as a font size of 10 or the text colour #111111,
 * is display only and isn't written until somebody enters a value.
 */
import type { PageStyle } from '@/data/pdf-templates'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import { ColorField } from './StyleFields'

interface PageDesignPanelProps {
  /**
   * An absent field means the standard design, and the controls keep to that. Normal margins are
   * shown when the field is missing and are reported as undefined when chosen, so 'normal' is not
   * stored from here. An emptied font size arrives as null and is turned into undefined too.
   */
  pageStyle: PageStyle
  /** Undefined removes the field: the standard design counts again. */
  onFieldChange: <Name extends keyof PageStyle>(field: Name, value: PageStyle[Name] | undefined) => void
}

/** The look of the whole paper. */
export function PageDesignPanel({ pageStyle, onFieldChange }: PageDesignPanelProps) {
  const { t } = useTranslation()
  return (
    <section className="grid gap-3">
      <h2>{t('layoutDesigner.pageDesign.title', 'Page design')}</h2>
      <p className="muted">
        {t(
          'layoutDesigner.pageDesign.hint',
          'Colours, font and margins for the whole document. Select a block above to style just that block.',
        )}
      </p>
      <ColorField
        label={t('layoutDesigner.pageDesign.accentColor', 'Accent color')}
        value={pageStyle.accentColor}
        onChange={(color) => onFieldChange('accentColor', color)}
      />
      <ColorField
        label={t('layoutDesigner.pageDesign.textColor', 'Text color')}
        value={pageStyle.textColor}
        usual="#111111"
        onChange={(color) => onFieldChange('textColor', color)}
      />
      <NumberField
        label={t('layoutDesigner.pageDesign.fontSize', 'Font size')}
        value={pageStyle.fontSize}
        placeholder="10"
        unit="pt"
        step={0.5}
        onChange={(size) => onFieldChange('fontSize', size ?? undefined)}
      />
      <Select
        label={t('layoutDesigner.pageDesign.margins', 'Margins')}
        value={pageStyle.margins ?? 'normal'}
        onChange={(margins) => onFieldChange('margins', margins === 'normal' ? undefined : margins)}
        options={[
          { value: 'compact', label: t('layoutDesigner.margins.compact', 'Compact') },
          { value: 'normal', label: t('layoutDesigner.margins.normal', 'Normal') },
          { value: 'spacious', label: t('layoutDesigner.margins.spacious', 'Spacious') },
        ]}
      />
      <p className="muted">
        {t(
          'layoutDesigner.pageDesign.resetHint',
          'Leave a field empty to use the standard design (your brand accent from Settings applies automatically).',
        )}
      </p>
    </section>
  )
}
