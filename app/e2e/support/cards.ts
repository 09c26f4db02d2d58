import { execFileSync } from 'node:child_process'
import { createHash, randomBytes } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { expect } from '@playwright/test'

export const megabyte = 1 << 20

/** A camera card: some large clips and many small files, an empty folder, and whatever else lies on one. */
export function fillCard(card: string, { clips = 3, small = 100 } = {}): string {
  const name = basename(card)
  const put = (path: string, content: string | Buffer) => {
    mkdirSync(dirname(join(card, path)), { recursive: true })
    writeFileSync(join(card, path), content)
  }
  for (let clip = 1; clip <= clips; clip++) put(`Clips/${name}C00${clip}.mov`, randomBytes(40 * megabyte))
  for (let index = 0; index < small; index++) put(`Meta/${index}.xml`, randomBytes(10_000))
  put('Clips/Überblick & mehr.txt', 'Ä')
  put('camera.mhl', 'not a hash list')
  put('empty.bin', '')
  mkdirSync(join(card, 'Empty'))
  return card
}

const read = (folder: string) =>
  new Map(
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => {
      const isFile = statSync(join(folder, path)).isFile()
      return [path, isFile ? sha256Of(join(folder, path)) : 'folder']
    }),
  )
const sha256Of = (file: string) => createHash('sha256').update(readFileSync(file)).digest('hex')

/** All that is missing, changed or added on the drive, without the hash lists of the copy. */
export function findDifferences(card: string, copy: string): string[] {
  const wanted = read(card)
  const found = read(copy)
  return [...new Set([...wanted.keys(), ...found.keys()])].filter(
    (path) => wanted.get(path) !== found.get(path) && !path.startsWith('ascmhl'),
  )
}

/** Compares each line of the list beside a folder with what another program says of the file. */
export function checkList(list: string): number {
  const entries = [
    ...readFileSync(list, 'utf8').matchAll(/<file>(.*?)<\/file>\s*<size>(\d+).*?<sha256>(\w+)/gs),
  ]
  for (const [, path = '', size, sha256] of entries) {
    const file = join(dirname(list), path.replaceAll('&amp;', '&'))
    expect(statSync(file).size).toBe(Number(size))
    expect(sha256Of(file), path).toBe(sha256)
  }
  return entries.length
}

/** A small drive that can fill up; only root can mount one. */
export function mountSmallDrive(folder: string, megabytes: number) {
  const run = (command: string) => execFileSync('bash', ['-c', `${command} "$0"`, folder])
  run(`mount -t tmpfs -o size=${megabytes}m tmpfs`)
  return {
    resize: (size: number) => run(`mount -o remount,size=${size}m`),
    unmount: () => run('umount -l'),
  }
}
/** Whether this machine lets a test mount a drive. */
export const canMount = process.platform === 'linux' && process.getuid?.() === 0
