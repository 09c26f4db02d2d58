import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const root = fileURLToPath(new URL('../../', import.meta.url))
const fonts = join(root, 'app/src/data/pdf/fonts')

interface LockedPackage {
  version?: string
  license?: string
  dev?: boolean
  optional?: boolean
  devOptional?: boolean
  link?: boolean
}

const licenseTexts = (folder: string, names: RegExp): string[] =>
  readdirSync(folder)
    .filter((name) => names.test(name))
    .sort()
    .map((name) => readFileSync(join(folder, name), 'utf8').trim())

/** All that the application needs to run; of the tools only Tailwind, whose styles are part of it. */
function shippedPackages(): [path: string, entry: LockedPackage][] {
  const lock: { packages: Record<string, LockedPackage> } = JSON.parse(
    readFileSync(join(root, 'package-lock.json'), 'utf8'),
  )
  return Object.entries(lock.packages).filter(
    ([path, { dev, optional, devOptional, link }]) =>
      path === 'node_modules/tailwindcss' ||
      (path.startsWith('node_modules/') && !dev && !optional && !devOptional && !link),
  )
}

/** Their licences ask that these texts go wherever the built application goes. */
function licensesText(): string {
  const packages = shippedPackages().map(([path, { version, license }]) =>
    [
      `${path.replace('node_modules/', '')} ${version} (${license})`,
      ...licenseTexts(join(root, path), /^(licen[cs]e|notice)/i),
    ].join('\n\n'),
  )
  return [...packages, ...licenseTexts(fonts, /\.LICENSE\.txt$/)].join(`\n\n${'-'.repeat(80)}\n\n`)
}

export function licenses(): Plugin {
  return {
    name: 'licenses',
    apply: 'build',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'licenses.txt', source: licensesText() })
    },
  }
}
