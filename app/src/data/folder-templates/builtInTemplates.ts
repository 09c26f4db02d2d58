/*
 * Builds the ready-made folder templates from nested calls of one small helper. Their names keep
 * placeholders unresolved; buildDayFolders fills them in when it lays out a day. The camera and
 * sound branches are single objects that several trees share, so a change to one shows in each
 * template that uses it.
 */
import { freeze } from '@/shared/utils/freeze'
import type { FolderNode, FolderTemplate } from '../records/folderTemplates'

const folder = (name: string, ...children: FolderNode[]): FolderNode =>
  children.length ? { name, children } : { name }

/**
 * Camera A with reel 1 becomes A_CAM/A001, since reel numbers are padded to three digits.
 */
const camera = folder('{{cameraLetter}}_CAM', folder('{{cameraLetter}}{{reelNumber}}'))
const sound = folder('SOUND', folder('S{{reelNumber}}'))
/**
 * A date of 260218 and a shooting day of 02 give 260218_D02.
 */
const day = '{{date}}_D{{shootDay}}'

const template = (id: string, name: string, tree: FolderNode[]): FolderTemplate => ({
  id: `built-in-${id}`,
  name,
  description: '',
  builtIn: true,
  tree,
  createdAt: '2026-01-01T00:00:00.000Z',
  updatedAt: '2026-01-01T00:00:00.000Z',
})

/** Templates that come with the application: never stored, never synced. Screens translate their names. */
export const builtInTemplates: readonly FolderTemplate[] = freeze([
  template('commercial', 'Commercial shoot', [
    folder('{{projectName}}', folder(day, camera, sound, folder('Reports'))),
  ]),
  template('feature', 'Feature film', [
    folder(
      '{{projectName}}',
      folder(day, folder('CAMERA', camera), sound, folder('LUTS'), folder('STILLS'), folder('Reports')),
    ),
  ]),
  template('documentary', 'Documentary', [
    folder('{{projectName}}', folder('{{date}}', camera, sound, folder('Reports'))),
  ]),
  template('stills', 'Stills/photo', [
    folder(
      '{{projectName}}',
      folder(
        day,
        folder('RAW', folder('{{cameraLetter}}{{reelNumber}}')),
        folder('SELECTS'),
        folder('EXPORT'),
      ),
    ),
  ]),
])
