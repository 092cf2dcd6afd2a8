import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ScannerView } from '@platform/scannerView';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import type { QrScan } from './QrScan';

/** Shows the camera picture, and black while the camera is off. */
export const ScanFrame = observer(({ scan }: { scan: QrScan }) => (
  <Page fill backgroundColor={COLOR.COLOR_BLACK}>
    {scan.isCameraOn && <ScannerView onRead={scan.onRead} style={styles.picture} />}
  </Page>
));

const styles = StyleSheet.create({ picture: { flex: 1 } });
