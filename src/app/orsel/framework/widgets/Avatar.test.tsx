/** @jest-environment jsdom */
import { AccountController } from '@orsel/cloud/account/AccountController';
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { act, render, screen } from '@testing-library/react';
import { Avatar } from './Avatar';

jest.mock('@platform/picture', () => ({
  Picture: ({ address }: { address: string }) => <img alt={address} />,
}));

test('an avatar is never that of the user shown before', () => {
  const answers = new Map<string, ResultStore>();
  jest
    .spyOn(AccountController.getInstance(), 'downloadAvatar')
    .mockImplementation(async (to, url) => void answers.set(url, to as ResultStore));
  const arrive = (user: string) =>
    act(() =>
      answers
        .get(`https://cloud.example/${user}`)
        ?.onFinish(new BaseResponse(0, { filePath: `/copies/${user}` })),
    );
  const shown = () => screen.queryByRole('img', { name: /copies|files/ })?.getAttribute('alt');
  const avatar = (address?: string) => <Avatar avatar={address} avatarStyle={null} />;

  const { rerender } = render(avatar('https://cloud.example/mia'));
  rerender(avatar('https://cloud.example/leo'));
  arrive('leo');
  arrive('mia');
  expect(shown()).toBe('/copies/leo');
  rerender(avatar('https://cloud.example/zoe'));
  expect(shown()).toBeUndefined();
  rerender(avatar('/files/new.jpg'));
  expect(shown()).toBe('/files/new.jpg');
  rerender(avatar());
  expect(shown()).toBeUndefined();
});
