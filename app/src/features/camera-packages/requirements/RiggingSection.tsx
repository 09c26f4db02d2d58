/*
 * Renders the rigging part of the camera package form: scenarios, camera handles and the
 * viewfinder extension. It holds no state of its own; values are read from `cameraPackage.rigging`
 * and each change goes out through `set` with a dotted path such as 'rigging.scenarios'.
 */
import { memo } from 'react'
import { CAMERA_HANDLES, choiceText, SCENARIOS, VIEWFINDER_EXTENSIONS } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'
import './RiggingSection.css'

/** Where and how the camera works. */
export const RiggingSection = memo(function RiggingSection({ cameraPackage, set }: PackageSectionProps) {
  const { t } = useTranslation()
  // A package may have no `rigging` yet, so everything here can be undefined. `cameraHandle` can
  // be a single string or a list; a single one is wrapped below, since `ChoiceGroup` works on
  // arrays. The next change then stores an array, so both shapes have to remain readable.
  const { scenarios, cameraHandle, viewfinderExtension = '' } = cameraPackage.rigging ?? {}
  const extension = t('project.requirements.viewfinderExtension', 'Viewfinder extension')
  return (
    <FormSection
      name="rigging"
      title={t('project.requirements.rigging', 'Rigging')}
      summary={scenarios?.map((scenario) => choiceText(t, scenario))}
    >
      <ChoiceGroup
        label={t('project.requirements.scenarios', 'Scenarios')}
        options={SCENARIOS}
        value={scenarios}
        onChange={(value) => set('rigging.scenarios', value)}
      />
      <div className="req-pair">
        <ChoiceGroup
          label={t('project.requirements.cameraHandle', 'Camera handles')}
          options={CAMERA_HANDLES}
          value={typeof cameraHandle === 'string' ? [cameraHandle] : cameraHandle}
          onChange={(value) => set('rigging.cameraHandle', value)}
        />
        <div className="ui-label">
          <span className="cap">{extension}</span>
          <Segmented
            label={extension}
            value={viewfinderExtension}
            segments={VIEWFINDER_EXTENSIONS.map(({ value, labelKey, label }) => ({
              value,
              label: t(labelKey, label),
            }))}
            onChange={(value) => set('rigging.viewfinderExtension', value)}
          />
        </div>
      </div>
    </FormSection>
  )
})
