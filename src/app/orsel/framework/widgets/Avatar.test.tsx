/** @jest-environment jsdom */
import { accounts } from '@orsel/cloud/account/AccountController';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { act, render, screen } from '@testing-library/react';
import { Avatar } from './Avatar';

jest.mock('@platform/picture', () => ({
  Picture: ({ url }: { url: string }) => <img alt={url} />,
}));

test('an avatar is never that of the user shown before', async () => {
  const answers = new Map<string, (copy: Outcome<{ filePath: string }>) => void>();
  jest
    .spyOn(accounts(), 'downloadAvatar')
    .mockImplementation((url) => new Promise((resolve) => answers.set(url, resolve)));
  const arrive = (user: string) =>
    act(async () =>
      answers.get(`https://cloud.example/${user}`)?.({ data: { filePath: `/copies/${user}` } }),
    );
  const shown = () => screen.queryByRole('img', { name: /copies|files/ })?.getAttribute('alt');
  const avatar = (url: string | null) => <Avatar avatar={url} avatarStyle={null} />;

  const { rerender } = render(avatar('https://cloud.example/mia'));
  rerender(avatar('https://cloud.example/leo'));
  await arrive('leo');
  await arrive('mia');
  expect(shown()).toBe('/copies/leo');
  rerender(avatar('https://cloud.example/zoe'));
  expect(shown()).toBeUndefined();
  rerender(avatar('/files/new.jpg'));
  expect(shown()).toBe('/files/new.jpg');
  rerender(avatar(null));
  expect(shown()).toBeUndefined();
});

test('one that could not be had is there when the user comes back', async () => {
  const download = jest.spyOn(accounts(), 'downloadAvatar').mockResolvedValueOnce({ data: null });
  download.mockResolvedValue({ data: { filePath: '/copies/mia' } });
  const avatar = (isScreenVisible: boolean) => (
    <Avatar
      avatar="https://cloud.example/mia"
      avatarStyle={null}
      isScreenVisible={isScreenVisible}
    />
  );
  const { rerender } = render(avatar(true));
  await act(async () => rerender(avatar(false)));
  expect(screen.queryByRole('img', { name: /copies/ })).toBeNull();
  rerender(avatar(true));
  await screen.findByRole('img', { name: '/copies/mia' });
});
