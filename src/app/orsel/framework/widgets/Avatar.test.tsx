/** @jest-environment jsdom */
import { accounts } from '@orsel/cloud/account/AccountController';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { act, render, screen } from '@testing-library/react';
import { Avatar } from './Avatar';

jest.mock('@platform/picture', () => ({
  Picture: ({ url }: { url: string }) => <img alt={url} />,
}));

test('never shows the avatar of the previous user', async () => {
  const resolvers = new Map<string, (outcome: Outcome<{ filePath: string }>) => void>();
  jest
    .spyOn(accounts(), 'downloadAvatar')
    .mockImplementation((url) => new Promise((resolve) => resolvers.set(url, resolve)));
  const finishDownload = (user: string) =>
    act(async () =>
      resolvers.get(`https://cloud.example/${user}`)?.({ data: { filePath: `/copies/${user}` } }),
    );
  const shown = () => screen.queryByRole('img', { name: /copies|files/ })?.getAttribute('alt');
  const avatar = (url: string | null) => <Avatar avatar={url} avatarStyle={null} />;

  const { rerender } = render(avatar('https://cloud.example/mia'));
  rerender(avatar('https://cloud.example/leo'));
  await finishDownload('leo');
  await finishDownload('mia');
  expect(shown()).toBe('/copies/leo');
  rerender(avatar('https://cloud.example/zoe'));
  expect(shown()).toBeUndefined();
  rerender(avatar('/files/new.jpg'));
  expect(shown()).toBe('/files/new.jpg');
  rerender(avatar(null));
  expect(shown()).toBeUndefined();
});

test('retries a failed download when the user returns', async () => {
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
