/*
 * Edits what the viewfinder, the onboard monitor and the built-in monitor of one camera show, and
 * who else gets the picture. MonitoringSection reads the settings in normalized form and owns the
 * way back: SurfaceFields and PictureDetails only report the fields that changed, and the section
 * merges them into the camera package. Whether a surface is used is stored apart from its
 * settings, in one list of ids. Changing a setting through set puts the surface on that list,
 * which in turn opens its further details.
 */
import { memo } from 'react'
import { VIDEO_DISTRIBUTION } from '@/data/auto-gear'
import { normalizeMonitoring } from '@/data/normalizers'
import { ASPECT_RATIOS, FALSE_COLOR_TYPES } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import type { Monitoring, MonitorSurfaceSettings } from '@/types'
import { EXPOSURE_AIDS, MASK_OPACITIES, SCOPES, STATUS_MODES, STATUS_PARTS } from './choices'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'
import './MonitoringSection.css'

/**
 * Each id has two uses: it is the entry in the list of used surfaces and also the key under which
 * the settings of that surface are stored. A new id therefore needs settings of the same name and
 * an entry in the array below.
 */
type Surface = 'viewfinder' | 'onboard' | 'builtInMonitor'

/** What each of the camera's pictures shows. */
export const MonitoringSection = memo(function MonitoringSection({
  cameraPackage,
  change,
}: PackageSectionProps) {
  const { t } = useTranslation()
  // Fields are read below without checks, for example monitoring.onboard.logOut.enabled, so they
  // rely on the normalized form and not on what the package happens to hold.
  const monitoring = normalizeMonitoring(cameraPackage.monitoring)
  // The update starts from the package passed in at the time of the change and normalizes that one
  // again, instead of using the value of the last render. The other fields of the package are
  // carried over. The key names the part that changes: peaking of the viewfinder gives
  // monitoring.viewfinder.peaking.
  const changeMonitoring = (key: string, update: (before: Monitoring) => Monitoring) =>
    change(`monitoring.${key}`, (before) => ({
      ...before,
      monitoring: { ...update(normalizeMonitoring(before.monitoring)) },
    }))
  // Drives both the columns and the summary, in this order. Only the onboard monitor has a device
  // to name, the one chosen in the package. The clean feed has a full label for each surface,
  // which keeps the three checkboxes apart where the column's title is not read along.
  const surfaces: { id: Surface; title: string; cleanFeed: string; device?: string }[] = [
    {
      id: 'viewfinder',
      title: t('project.requirements.monitoringViewfinderSection', 'Viewfinder'),
      cleanFeed: t('project.requirements.monitoringCleanFeedViewfinder', 'Viewfinder Clean Feed'),
    },
    {
      id: 'onboard',
      title: t('project.requirements.monitoringOnboardSection', 'Onboard'),
      cleanFeed: t('project.requirements.monitoringCleanFeedOnboard', 'Onboard Clean Feed'),
      device: cameraPackage.monitor,
    },
    {
      id: 'builtInMonitor',
      title: t('project.requirements.monitoringBuiltInMonitorSection', 'Built-in Monitor'),
      cleanFeed: t('project.requirements.monitoringCleanFeedBuiltInMonitor', 'Built-in Monitor Clean Feed'),
    },
  ]
  // Only the list decides. Unticking a surface takes its id out and leaves its settings as they
  // are, so they are still there when it is ticked again.
  const isUsed = (id: Surface) => monitoring.surfaces.includes(id)
  // Surfaces that are not used give false in the summary in place of a title. Inside the onboard
  // column, the LOG checkbox writes two fields together: switching it on sets the LUT location to
  // onboard, and switching it off sets it to null, so the location never outlives the output it
  // belongs to.
  return (
    <FormSection
      name="monitoring"
      title={t('project.requirements.monitoring', 'Monitoring')}
      summary={surfaces.map(({ id, title }) => isUsed(id) && title)}
    >
      <div className="req-columns">
        {surfaces.map(({ id, title, cleanFeed, device }) => (
          <fieldset key={id}>
            <legend className="sr-only">{title}</legend>
            <Checkbox
              className="head"
              checked={isUsed(id)}
              onChange={(isOn) =>
                changeMonitoring('surfaces', (before) => ({
                  ...before,
                  surfaces: isOn
                    ? [...before.surfaces, id]
                    : before.surfaces.filter((surface) => surface !== id),
                }))
              }
            >
              <b>{title}</b>
              <small className="muted clip">{device}</small>
            </Checkbox>
            <SurfaceFields
              settings={monitoring[id]}
              isUsed={isUsed(id)}
              cleanFeed={cleanFeed}
              set={(fields) =>
                changeMonitoring(`${id}.${Object.keys(fields).join()}`, (before) => ({
                  ...before,
                  [id]: { ...before[id], ...fields },
                  // Who sets something up means to use it.
                  surfaces: before.surfaces.includes(id) ? before.surfaces : [...before.surfaces, id],
                }))
              }
            >
              {id === 'onboard' && (
                <Checkbox
                  checked={monitoring.onboard.logOut.enabled}
                  onChange={(enabled) =>
                    changeMonitoring('onboard.logOut', (before) => ({
                      ...before,
                      onboard: {
                        ...before.onboard,
                        logOut: { enabled, lutLocation: enabled ? 'onboard' : null },
                      },
                    }))
                  }
                >
                  {t('project.requirements.monitoringLogOutOnboard', 'LOG out (Lut in Onboard)')}
                </Checkbox>
              )}
            </SurfaceFields>
          </fieldset>
        ))}
      </div>
      <ChoiceGroup
        label={t('project.requirements.videoDistribution', 'Who gets the picture')}
        options={VIDEO_DISTRIBUTION}
        value={monitoring.videoDistribution}
        onChange={(videoDistribution) =>
          changeMonitoring('videoDistribution', (before) => ({ ...before, videoDistribution }))
        }
      />
    </FormSection>
  )
})

interface SurfaceFieldsProps {
  settings: MonitorSurfaceSettings
  /** The details of a picture that nobody looks at would only be in the way. */
  isUsed: boolean
  /**
   * The label of the checkbox, not its state, which is in settings.cleanFeed.
   */
  cleanFeed: string
  /**
   * Takes only the fields that change. They are merged one level deep, so a nested object must be
   * handed over whole. The names of the fields also become part of the key of the change. Any call
   * marks the surface as used, even one that switches something off.
   */
  set: (fields: Partial<MonitorSurfaceSettings>) => void
  /**
   * Extra controls for a single surface, shown whether or not the surface is used.
   */
  children: React.ReactNode
}

/**
 * The clean feed stays within reach on an unused surface. Ticking it there is enough to put the
 * surface in use, and the details appear with the next render.
 */
function SurfaceFields({ settings, isUsed, cleanFeed, set, children }: SurfaceFieldsProps) {
  return (
    <>
      <Checkbox checked={settings.cleanFeed} onChange={(value) => set({ cleanFeed: value })}>
        {cleanFeed}
      </Checkbox>
      {children}
      {isUsed && <PictureDetails settings={settings} set={set} />}
    </>
  )
}

/**
 * Some fields depend on another choice: the false color type and the zebra values on the exposure
 * aid, the status parts on the mode "selected". Such a choice sends only itself, so going from
 * zebra to false color hides the threshold and the range but does not clear them here.
 */
function PictureDetails({ settings, set }: Pick<SurfaceFieldsProps, 'settings' | 'set'>) {
  const { t } = useTranslation()
  // The keys of SCOPES are what gets stored, while its labels are only the fallback text of the
  // translation. Changing a label is therefore harmless to stored projects; changing a key is not.
  const scopes = Object.entries(SCOPES).map(([value, label]) => ({
    value,
    label: t(`project.requirements.scopes.${value}`, label),
  }))
  // Both zebra fields spread the old zebra before their own value because of the shallow merge.
  // With a threshold of 70 and a range of 5, entering 75 has to send 75 and 5; sending the
  // threshold alone would drop the range.
  return (
    <>
      <Checkbox checked={settings.surroundView} onChange={(surroundView) => set({ surroundView })}>
        {t('project.requirements.surroundView', 'Surround view')}
      </Checkbox>
      <Checkbox checked={settings.peaking} onChange={(peaking) => set({ peaking })}>
        {t('project.requirements.peaking', 'Peaking')}
      </Checkbox>
      <ChoiceSelect
        label={t('project.requirements.exposureAid', 'Exposure aid')}
        options={EXPOSURE_AIDS}
        textKey="project.requirements.exposureAids"
        value={settings.exposureAid}
        onChange={(exposureAid) => set({ exposureAid })}
      />
      {settings.exposureAid === 'falseColor' && (
        <ChoiceSelect
          label={t('project.requirements.falseColorType', 'False Color by')}
          options={FALSE_COLOR_TYPES}
          textKey="project.requirements.falseColorTypes"
          value={settings.falseColorType}
          onChange={(falseColorType) => set({ falseColorType })}
        />
      )}
      {settings.exposureAid === 'zebra' && (
        <div className="line">
          <NumberField
            label={t('project.requirements.zebraThreshold', 'Zebra at')}
            unit="%"
            value={settings.zebra.threshold}
            onChange={(threshold) => set({ zebra: { ...settings.zebra, threshold } })}
          />
          <NumberField
            label={t('project.requirements.zebraRange', 'Range ±')}
            unit="%"
            value={settings.zebra.range}
            onChange={(range) => set({ zebra: { ...settings.zebra, range } })}
          />
        </div>
      )}
      <ChoiceGroup
        label={t('project.requirements.scopesLabel', 'Scopes')}
        options={scopes}
        value={settings.scopes}
        onChange={(value) => set({ scopes: value })}
      />
      <ChoiceGroup
        label={t('project.requirements.frameGuides', 'Frame lines')}
        options={ASPECT_RATIOS}
        value={settings.frameguides}
        onChange={(frameguides) => set({ frameguides })}
      />
      <ChoiceSelect
        label={t('project.requirements.maskOpacity', 'Shading outside')}
        options={MASK_OPACITIES}
        value={settings.aspectMaskOpacity}
        onChange={(aspectMaskOpacity) => set({ aspectMaskOpacity })}
      />
      <ChoiceSelect
        label={t('project.requirements.statusInfo', 'Status info')}
        options={STATUS_MODES}
        textKey="project.requirements.statusModes"
        none={t('project.requirements.any', 'Any')}
        value={settings.statusComponentsMode}
        onChange={(statusComponentsMode) => set({ statusComponentsMode })}
      />
      {settings.statusComponentsMode === 'selected' && (
        <ChoiceGroup
          label={t('project.requirements.statusParts', 'Shown in the status')}
          options={STATUS_PARTS}
          value={settings.statusComponents}
          onChange={(statusComponents) => set({ statusComponents })}
        />
      )}
    </>
  )
}
