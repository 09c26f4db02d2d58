/*
 * Checks findUnseenDrive by the label of the drive it finds when a folder named "Shuttle" is
 * picked, over lists of drives with and without a handle.
 */
import { expect, it } from 'vitest'
import { findUnseenDrive } from './usePickDrive'

/**
 * Empty, since the search asks whether there is a handle and reads nothing of it.
 */
const here = {} as FileSystemDirectoryHandle
const drive = (label: string, handle?: FileSystemDirectoryHandle) => ({ label, handle })

it.each([
  ['is known from another computer', [drive('Shuttle'), drive('Archive')], 'Shuttle'],
  ['is the second one of that name', [drive('Shuttle', here), drive('Shuttle 2')], 'Shuttle 2'],
  ['is another one than that of this computer', [drive('Shuttle', here)], undefined],
  ['is called like the beginning of another one', [drive('Shuttle East')], undefined],
])('tells whether a drive that is added %s', (_case, drives, expected) => {
  expect(findUnseenDrive(drives, 'Shuttle')?.label).toBe(expected)
})
