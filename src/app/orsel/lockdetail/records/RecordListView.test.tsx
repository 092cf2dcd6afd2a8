/** @jest-environment jsdom */
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { act, render, screen } from '@testing-library/react';
import { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';
import { RecordListView } from './RecordListView';

jest.mock('@platform/picture', () => ({ Picture: () => null }));

const ring: DeviceDynamicRecord = {
  ...{ recordType: 2, time: 1, md5Value: 'a', name: 'Visitor', title: '' },
  imageUrl: 'https://cloud.example/door.jpg',
};

test('the very first pictures are turned, though how is known only after the list is drawn', () => {
  const store = new GeneralLockDeviceDynamicPageStore({
    lockInfo: new CardDeviceInfoModel({ extData: {} }),
  });
  let cloud: ResultStore | undefined;
  const owner = { hasEnded: false, onFinish: () => {}, onError: () => {} };
  const list = new PagedList<DeviceDynamicRecord>(owner, {
    ask: (to) => {
      cloud = to;
    },
    keyOf: ({ md5Value }) => md5Value,
  });
  const page = { store } as BaseComponent<GeneralLockDeviceDynamicPageStore>;
  render(<RecordListView screen={page} list={list} emptyText="" />);

  store.configInfo = { snapRotation: 90 };
  list.refresh();
  act(() => cloud?.onFinish(new BaseResponse(1, [ring])));
  expect(screen.getByLabelText('Visitor').innerHTML).toContain('rotate(90deg)');
});
