/*
 * Runs the drive functions against folders in memory, where single methods of a handle are
 * replaced to bring about errors. The cases cover a tree that is made in part, the list of what is
 * missing, and which errors ask for another pick.
 */
import { expect, it } from 'vitest'
import { inMemoryStorage } from '../../../../test/privateFileSystem'
import { createFolders, findMissingFolders, folderKey, probeDriveHandle } from './driveFolders'

const emptyDrive = async () =>
  (await inMemoryStorage().getDirectory()) as unknown as FileSystemDirectoryHandle
/**
 * 'A' lies below the folder that fails, which shows that nothing is tried there.
 */
const tree = [{ name: 'NIGHT', children: [{ name: 'locked', children: [{ name: 'A' }] }, { name: 'SOUND' }] }]

it('makes folders beside those that are there, and goes on beside one that fails', async () => {
  const drive = await emptyDrive()
  const night = await drive.getDirectoryHandle('NIGHT', { create: true })
  // Kept before the method is replaced, so that other names still reach the real one.
  const open = night.getDirectoryHandle
  night.getDirectoryHandle = async (name, options) => {
    if (name === 'locked') throw new DOMException('Read only', 'NoModificationAllowedError')
    return open(name, options)
  }
  const outcomes: Record<string, string> = {}
  await createFolders(drive, tree, ({ path, outcome }) => {
    outcomes[folderKey(path)] = 'error' in outcome ? outcome.error.name : outcome.status
  })
  // Compares the whole record: an entry for 'NIGHT/locked/A' would fail the test.
  expect(outcomes).toEqual({
    NIGHT: 'existed',
    'NIGHT/locked': 'NoModificationAllowedError',
    'NIGHT/SOUND': 'created',
  })
})

it('names all folders that a drive lacks', async () => {
  const drive = await emptyDrive()
  await drive.getDirectoryHandle('NIGHT', { create: true })
  // 'A' is named although its parent can't be opened, since a missing folder brings all keys below
  // it.
  expect(await findMissingFolders(drive, tree)).toEqual(['NIGHT/locked', 'NIGHT/locked/A', 'NIGHT/SOUND'])
})

it.each([
  ['unplugged', 'NotFoundError', true],
  ['not readable', 'NotReadableError', false],
])('asks for a drive again only when its folder is gone: %s', async (_case, name, needsRepick) => {
  const drive = await emptyDrive()
  // Throws at the call itself, which the probe makes inside its `try`.
  drive.entries = () => {
    throw new DOMException('', name)
  }
  expect(await probeDriveHandle(drive)).toEqual({ permissionState: 'granted', isOnline: false, needsRepick })
})
