/*
 * Edits the delivery specs of the whole project and the name of the production company. Nothing is
 * kept here: values come in as props and every edit goes straight out through set with a dotted
 * path. The two kinds of data live under different roots, "cameraSpecs" and "productionCompany",
 * though they share one section.
 */
import { memo } from 'react'
import { ASPECT_RATIOS, FRAME_RATES } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { SuggestField, TextField } from '@/shared/components'
import type { ProjectRequirements } from '@/types'
import { DELIVERY_CODECS, DELIVERY_COLOR_SPACES, DELIVERY_RESOLUTIONS } from './choices'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'

interface DeliverySectionProps {
  /**
   * May be undefined in a project without specs; the empty default lets the fields be read all the
   * same.
   */
  specs: ProjectRequirements['cameraSpecs']
  /**
   * Just the name; edits are written to "productionCompany.name".
   */
  company: string | undefined
  /**
   * The path is relative to the project requirements, unlike the camera sections, where it starts
   * at a package. The value is untyped, so a misspelt path or a wrong type isn't caught by the
   * compiler.
   */
  set: (path: string, value: unknown) => void
}

/** What the whole project delivers, and for whom. */
export const DeliverySection = memo(function DeliverySection({
  specs = {},
  company,
  set,
}: DeliverySectionProps) {
  const { t } = useTranslation()
  // The aspect ratio is a list, since more than one can be delivered, and is joined for the
  // summary. The others are single values.
  const { deliveryResolution, aspectRatio, baseFrameRate, codec, colorSpace } = specs
  return (
    <FormSection
      name="delivery"
      title={t('project.requirements.delivery', 'Delivery')}
      summary={[deliveryResolution, aspectRatio?.join(', '), baseFrameRate && `${baseFrameRate} fps`]}
    >
      <div className="req-fields">
        <SuggestField
          label={t('project.requirements.deliveryResolution', 'Delivery resolution')}
          value={deliveryResolution}
          options={DELIVERY_RESOLUTIONS}
          onChange={(value) => set('cameraSpecs.deliveryResolution', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.baseFrameRate', 'Base frame rate')}
          value={baseFrameRate}
          options={FRAME_RATES}
          unit="fps"
          onChange={(value) => set('cameraSpecs.baseFrameRate', value)}
        />
        <SuggestField
          label={t('project.requirements.deliveryCodec', 'Codec')}
          value={codec}
          options={DELIVERY_CODECS}
          onChange={(value) => set('cameraSpecs.codec', value)}
        />
        <SuggestField
          label={t('project.requirements.colorSpace', 'Color space')}
          value={colorSpace}
          options={DELIVERY_COLOR_SPACES}
          onChange={(value) => set('cameraSpecs.colorSpace', value)}
        />
      </div>
      <ChoiceGroup
        label={t('project.requirements.aspectRatio', 'Aspect ratio')}
        options={ASPECT_RATIOS}
        value={aspectRatio}
        onChange={(value) => set('cameraSpecs.aspectRatio', value)}
      />
      <div className="req-fields">
        <TextField
          className="is-wide"
          label={t('project.requirements.productionCompany', 'Production company')}
          value={company ?? ''}
          onChange={(value) => set('productionCompany.name', value)}
        />
      </div>
    </FormSection>
  )
})
