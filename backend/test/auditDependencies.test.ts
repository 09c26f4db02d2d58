import { spawnSync } from 'node:child_process'
import { expect, it } from 'vitest'

it('never takes silence for "no known holes", even where npm is set to stay offline', () => {
  const { status, stdout, stderr } = spawnSync('npm', ['run', 'audit:deps'], {
    cwd: new URL('../..', import.meta.url),
    encoding: 'utf8',
    shell: process.platform === 'win32',
    env: {
      ...process.env,
      npm_config_offline: 'true',
      npm_config_registry: 'http://127.0.0.1:9', // where nothing answers
      npm_config_fetch_retries: '0',
    },
  })
  expect(stdout).not.toContain('No known holes')
  expect(stderr).toContain('Nobody has looked')
  expect(status).toBe(1)
})
