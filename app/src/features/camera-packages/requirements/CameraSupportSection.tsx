/*
 * Edits what carries the camera: a walking rig with vest, arm and mount in one section, the tripod
 * in another. Both draw part of their choices from the camera support devices of the catalogue,
 * one by device name and the other by brand, and the rest from fixed lists. Values are written
 * through set with a dotted path into the package. The vest is the exception, since it replaces
 * the whole support object to keep the size in step.
 */
import { memo } from 'react'
import { deviceTable } from '@/data/devices'
import { BOWL_TYPES, choiceText, TRIPOD_TYPES, VESTS, vestSizesOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraSupportSystem, TripodPreferences } from '@/types'
import { SPREADERS, SUPPORT_SYSTEMS } from './choices'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'

/** The devices of the catalogue that carry a camera, by what they are. */
function useSupportDevices() {
  const { deviceCatalog } = useDeviceContext()
  // Pairs of device name and device data; the name is the key in the table, so it is taken from
  // there and not from the data.
  const devices = Object.entries(deviceTable(deviceCatalog, 'accessories.cameraSupport'))
  return {
    // Names of the devices that have one of the given types, in catalogue order. String() keeps
    // the comparison valid for a device whose type is missing or not a string; it simply doesn't
    // match.
    namesOf: (...types: string[]) =>
      devices.filter(([, { type }]) => types.includes(String(type))).map(([name]) => name),
    // Brands of the devices with one of the given types, each brand once. A device of another type
    // or without a brand yields an empty array, which flatMap drops: two heads of brand X, one of
    // Y and one without a brand give X and Y.
    brandsOf: (...types: string[]) => [
      ...new Set(devices.flatMap(([, { type, brand }]) => (types.includes(String(type)) && brand) || [])),
    ],
  }
}

/** What carries the camera while the operator walks. */
export const CameraSupportSection = memo(function CameraSupportSection({
  cameraPackage,
  set,
}: PackageSectionProps) {
  const { t } = useTranslation()
  const { namesOf } = useSupportDevices()
  // Packages that have no support data yet start from an empty object, so the fields below can be
  // read without checks.
  const support: CameraSupportSystem = cameraPackage.cameraSupportSystem ?? {}
  const { systemType, bodyRig, vest = '', vestSize, zAxisArm, mount, accessories } = support
  // Sizes follow from the stored vest; with none chosen the lookup gets an empty string.
  const sizes = vestSizesOf(vest)
  return (
    <FormSection
      name="support"
      title={t('project.requirements.support', 'Camera support')}
      summary={[systemType && choiceText(t, systemType), bodyRig]}
    >
      <div className="req-fields">
        <ChoiceSelect
          label={t('project.requirements.supportSystem', 'System')}
          options={SUPPORT_SYSTEMS}
          value={systemType}
          onChange={(value) => set('cameraSupportSystem.systemType', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.bodyRig', 'Body rig or sled')}
          options={namesOf('body-rig')}
          value={bodyRig}
          onChange={(value) => set('cameraSupportSystem.bodyRig', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.vest', 'Vest')}
          options={VESTS}
          value={vest}
          onChange={(value) => {
            // Looked up for the vest just picked, because the sizes above still belong to the one
            // before.
            const offered = vestSizesOf(value)
            // A single size on offer is taken without asking. Otherwise the present size stays if
            // the new vest has it too: from M, a vest in S and M keeps M, one in L and XL leaves
            // no size.
            const size = offered.length === 1 ? offered[0] : offered.find((entry) => entry === vestSize)
            // Vest and size are written together, with the other support fields carried over, so
            // no size of the former vest is left behind. An empty string clears it.
            set('cameraSupportSystem', { ...support, vest: value, vestSize: size ?? '' })
          }}
        />
        <ChoiceSelect
          label={t('project.requirements.vestSize', 'Vest size')}
          options={sizes}
          value={vestSize}
          onChange={(value) => set('cameraSupportSystem.vestSize', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.zAxisArm', 'Z-axis arm')}
          options={namesOf('z-axis-arm')}
          value={zAxisArm}
          onChange={(value) => set('cameraSupportSystem.zAxisArm', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.mount', 'Mount')}
          options={BOWL_TYPES}
          value={mount}
          onChange={(value) => set('cameraSupportSystem.mount', value)}
        />
      </div>
      <ChoiceGroup
        label={t('project.requirements.supportAccessories', 'Accessories')}
        options={namesOf('slider', 'bag')}
        value={accessories}
        onChange={(value) => set('cameraSupportSystem.accessories', value)}
      />
    </FormSection>
  )
})

/**
 * Preferences for the tripod and not a certain device: the head is chosen by brand, and head, bowl
 * and spreader can be left at "Any".
 */
export const TripodSection = memo(function TripodSection({ cameraPackage, set }: PackageSectionProps) {
  const { t } = useTranslation()
  const { brandsOf } = useSupportDevices()
  // Every field is optional, and without stored preferences the summary and choices come out
  // empty.
  const tripod: TripodPreferences = cameraPackage.tripodPreferences ?? {}
  return (
    <FormSection
      name="tripod"
      title={t('project.requirements.tripod', 'Tripod')}
      summary={[tripod.headBrand, ...(tripod.tripodTypes ?? []).map((type) => choiceText(t, type))]}
    >
      <div className="req-fields">
        <ChoiceSelect
          label={t('project.requirements.headBrand', 'Head')}
          none={t('project.requirements.any', 'Any')}
          options={brandsOf('fluid-head', 'geared-head')}
          value={tripod.headBrand}
          onChange={(value) => set('tripodPreferences.headBrand', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.bowlType', 'Bowl')}
          none={t('project.requirements.any', 'Any')}
          options={BOWL_TYPES}
          value={tripod.bowlType}
          onChange={(value) => set('tripodPreferences.bowlType', value)}
        />
        <ChoiceSelect
          label={t('project.requirements.spreader', 'Spreader')}
          none={t('project.requirements.any', 'Any')}
          options={SPREADERS}
          value={tripod.spreaderPreference}
          onChange={(value) => set('tripodPreferences.spreaderPreference', value)}
        />
      </div>
      <ChoiceGroup
        label={t('project.requirements.tripodTypes', 'Legs')}
        options={TRIPOD_TYPES}
        value={tripod.tripodTypes}
        onChange={(value) => set('tripodPreferences.tripodTypes', value)}
      />
    </FormSection>
  )
})
