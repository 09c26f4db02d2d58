import type { ChecklistTemplate } from '@/data/records/checklistTemplates'
import type { Translate } from '@/i18n'

/** The names of built-in templates begin like this. */
const mark = '[Default]'

/** Lines that people tick off again and again. They come with the application, in its language. */
export function builtInTemplates(t: Translate): ChecklistTemplate[] {
  const template = (
    id: string,
    type: ChecklistTemplate['type'],
    name: string,
    lines: readonly (readonly [category: string, label: string])[],
  ): ChecklistTemplate => ({
    id: `default-${id}`,
    type,
    name: `${mark} ${name}`,
    items: lines.map(([category, label], index) => ({ id: `${id}-${index}`, label, category })),
  })
  return [
    template('camera-prep', 'prep', t('checklists.cameraPrep.name', 'Camera prep'), [
      ['camera', t('checklists.cameraPrep.build', 'Build every camera once with all its accessories')],
      ['camera', t('checklists.cameraPrep.firmware', 'Same firmware and settings file on all bodies')],
      ['camera', t('checklists.cameraPrep.sensor', 'Check the sensor for dust, black-balance warm')],
      ['camera', t('checklists.cameraPrep.flange', 'Check the flange depth of every body')],
      ['camera', t('checklists.cameraPrep.timecode', 'Jam timecode, wait 4 h, compare')],
      ['camera', t('checklists.cameraPrep.buttons', 'Set frame guides and user buttons')],
      ['camera', t('checklists.cameraPrep.fan', 'Record a long take and listen to the fan')],
      ['monitoring', t('checklists.cameraPrep.monitors', 'Load the LUT into every monitor, compare them')],
      ['monitoring', t('checklists.cameraPrep.range', 'Test the wireless video at full distance')],
      ['power', t('checklists.cameraPrep.charge', 'Charge and number all batteries')],
      ['power', t('checklists.cameraPrep.runtime', 'Run one camera on one battery until it dies')],
      ['gear', t('checklists.cameraPrep.cables', 'Test every cable, and set one spare of each aside')],
      ['loading', t('checklists.cameraPrep.photos', 'Photograph every open case for the return')],
    ]),
    template('lens-check', 'prep', t('checklists.lensCheck.name', 'Lens check'), [
      ['lenses', t('checklists.lensCheck.serials', 'Compare the serial numbers with the delivery note')],
      [
        'lenses',
        t('checklists.lensCheck.glass', 'Look through each lens against a lamp: scratches, fungus, dust'),
      ],
      ['lenses', t('checklists.lensCheck.focus', 'Check witness marks and infinity on each body')],
      ['lenses', t('checklists.lensCheck.iris', 'Turn iris and focus from end to end, feel for play')],
      [
        'lenses',
        t('checklists.lensCheck.flares', 'Shoot a chart wide open: sharpness, vignette, color match'),
      ],
      ['lenses', t('checklists.lensCheck.zoom', 'Check that zooms hold focus over their range')],
      ['lenses', t('checklists.lensCheck.maps', 'Write lens maps into the hand controller')],
      ['lenses', t('checklists.lensCheck.filters', 'Fit matte box and filters to the widest lens')],
    ]),
    template('media', 'prep', t('checklists.mediaAndData.name', 'Media and data'), [
      ['media', t('checklists.mediaAndData.format', 'Format and number all cards in the camera')],
      ['media', t('checklists.mediaAndData.speed', 'Record the highest frame rate on every card')],
      ['media', t('checklists.mediaAndData.copy', 'Copy a test roll to two targets with checksums')],
      ['media', t('checklists.mediaAndData.post', 'Send the test roll to post and wait for their word')],
      ['media', t('checklists.mediaAndData.space', 'Compare the space on the drives with the days ahead')],
      ['media', t('checklists.mediaAndData.names', 'Agree on reel names and folders')],
      ['media', t('checklists.mediaAndData.labels', 'Set red and green tape aside for full and empty cards')],
    ]),
    template('return', 'return', t('checklists.gearReturn.name', 'Return'), [
      ['gear', t('checklists.gearReturn.clean', 'Clean everything, take tape and labels off')],
      ['media', t('checklists.gearReturn.cards', 'Format cards only once post has confirmed both copies')],
      ['camera', t('checklists.gearReturn.settings', 'Save the settings, then reset the cameras')],
      ['power', t('checklists.gearReturn.batteries', 'Charge batteries for storage, put caps on')],
      ['gear', t('checklists.gearReturn.cases', 'Compare each case with its photo from the prep')],
      ['gear', t('checklists.gearReturn.damage', 'Tag damaged things and write down what happened')],
      ['gear', t('checklists.gearReturn.receipt', 'Have the return signed')],
    ]),
  ]
}

export const isBuiltIn = ({ name }: Pick<ChecklistTemplate, 'name'>): boolean => name.startsWith(mark)
