import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { FieldGroup } from '@components/FieldGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { ProgressBar } from '@components/ProgressBar';
import { ResultScreen } from '@components/ResultScreen';
import { Steps } from '@components/Steps';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Banner } from '@orsel/framework/detail/Banner';
import { DeviceDetailLayout } from '@orsel/framework/detail/DeviceDetailLayout';
import { Tile } from '@orsel/framework/detail/Tile';
import { Loadable } from '@orsel/framework/Loadable';
import { BrokenScreen } from '@orsel/framework/navigation/BrokenScreen';
import { ItemErrorBoundary } from '@orsel/framework/widgets/ItemErrorBoundary';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { StateView } from '@orsel/framework/widgets/StateView';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';
import type { Examples, Screen } from '../Example';

const noop = () => undefined;
const delay = (milliseconds = 1500) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const rows = (count: number) => (
  <CellGroup title="Rows">
    {Array.from({ length: count }, (_, index) => (
      <NormalTextCell
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change.
        key={index}
        title={`Row ${index + 1}`}
        showEntryIcon
        onClick={delay}
      />
    ))}
  </CellGroup>
);

function loadEveryOtherTime({ store }: Screen) {
  let requestCount = 0;
  const loaded = new Loadable<string[]>(store, async () => {
    requestCount += 1;
    const isSuccess = requestCount % 2 === 0;
    await delay();
    return isSuccess ? { data: ['Front door', 'Back door'] } : { failure: new BaseException(500) };
  });
  loaded.load();
  return loaded;
}

export const pages: Examples = {
  'Page with a footer': () => (
    <Page
      onRefresh={delay}
      footer={
        <>
          <Button title={strings('common.saveTxt')} onPress={delay} />
          <Button kind="quiet" title={strings('common.cancelTxt')} onPress={noop} />
        </>
      }
    >
      {rows(20)}
    </Page>
  ),
  'Page without a footer': () => <Page onRefresh={delay}>{rows(20)}</Page>,
  'Data from the cloud': (screen) => (
    <Page>
      <LoadableView data={loadEveryOtherTime(screen)}>
        {(doors) => (
          <CellGroup>
            {doors.map((door) => (
              <NormalTextCell key={door} title={door} />
            ))}
          </CellGroup>
        )}
      </LoadableView>
    </Page>
  ),
  Loading: () => <StateView state="loading" />,
  'Loading failed': () => <StateView state="failed" onRetry={delay} />,
  Empty: () => (
    <StateView
      state="empty"
      icon="devices"
      text={strings('cardHomePage.noDeviceTitle')}
      action={{ title: strings('cardHomePage.addDevice'), onPress: noop }}
    />
  ),
  Success: () => (
    <ResultScreen
      kind="success"
      title="The lock is yours"
      text="Give it a name, and tell your family how they open the door."
      buttons={[
        { title: 'Name it', onPress: noop },
        { title: 'Later', onPress: noop },
      ]}
    />
  ),
  Failure: () => (
    <ResultScreen
      kind="failure"
      title="The lock was not found"
      text="Wake it by a touch, and stay near it."
      buttons={[{ title: strings('common.retryTxt'), onPress: delay }]}
    />
  ),
  Progress: () => (
    <Page>
      <FieldGroup title="New firmware">
        <View style={{ paddingVertical: 20, gap: 20 }}>
          <ProgressBar label="New firmware" done={0.4} />
          <Steps titles={['Fetched', 'On its way to the lock', 'The lock restarts']} current={1} />
        </View>
      </FieldGroup>
      <FieldGroup>
        <View style={{ paddingVertical: 20 }}>
          <Steps titles={['Found', 'Connected', 'Keys written']} current={2} hasFailed />
        </View>
      </FieldGroup>
    </Page>
  ),
  'Device screen': () => (
    <DeviceDetailLayout
      header={<Banner icon="wifiOff" text="There is no network" />}
      isRefreshing={false}
      onRefresh={noop}
    >
      <Tile size="LARGE" title="Purification" note="Enabled" checked picture="" onPress={delay} />
      <Tile size="SMALL" title="Users" picture="" onPress={noop} />
      <Tile size="SMALL" title="Network" picture="" disabled onPress={noop} />
    </DeviceDetailLayout>
  ),
  'Row with an error': () => (
    <Page>
      <CellGroup>
        <NormalTextCell title="Front door" />
        <ItemErrorBoundary name="A row of the gallery">
          <Broken />
        </ItemErrorBoundary>
        <NormalTextCell title="Back door" />
      </CellGroup>
    </Page>
  ),
  'Screen with an error': () => <BrokenScreen onRetry={noop} onBack={noop} />,
};

function Broken(): never {
  throw new Error('It is broken');
}
