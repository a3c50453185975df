import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { pictureAddress } from './picture-address';

vi.mock('../../config/environments', async original => ({
  ...(await original<typeof import('../../config/environments')>()),
  IS_LOCAL: false,
}));

it.each([
  ['https://faces.example/ann.png', 'https://faces.example/ann.png'],
  ['/uploads/ann.png', 'https://images.example/uploads/ann.png'],
  ['', ''],
])('the picture "%s" of a listed person lies at "%s"', (path, address) => {
  Object.assign(app, { storyManager: { imageHost: 'https://images.example' } });
  expect(pictureAddress(path)).toBe(address);
});
