import { Button } from '@components/Button';
import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';
import {
  CloudStorageExpiredReminderPageStore,
  type ExpiredParams,
} from './CloudStorageExpiredReminderPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    cloudStorageExpiredReminderPage: ExpiredParams;
  }
}

/** Explains that the video of a record has expired, and offers longer storage. */
export class CloudStorageExpiredReminderPage extends BaseComponent<
  CloudStorageExpiredReminderPageStore,
  ScreenProps<'cloudStorageExpiredReminderPage'>
> {
  constructor(props: ScreenProps<'cloudStorageExpiredReminderPage'>) {
    super(props, new CloudStorageExpiredReminderPageStore(props.params));
  }

  override render() {
    const { spec: day, imageKeepDays, params, onPurchaseCloudStorage } = this.store;
    return (
      <Page
        footer={
          params.lockInfo.supportBuyServices && (
            <Button
              title={strings('cloudStorageExpiredReminderPage.buyCloudStorage')}
              onPress={onPurchaseCloudStorage}
            />
          )
        }
      >
        {this.renderPicture()}
        <View style={styles.texts}>
          <Text role="heading" style={[textStyles.title, styles.text]}>
            {strings('cloudStorageExpiredReminderPage.storageExpiredTip', { day })}
          </Text>
          <Text style={[textStyles.detail, styles.text]}>
            {strings('cloudStorageExpiredReminderPage.currentServiceTip', { day })}
          </Text>
          {imageKeepDays !== undefined && (
            <Text style={[textStyles.detail, styles.text]}>
              {strings('cloudStorageExpiredReminderPage.snapshotTip', { day: imageKeepDays })}
            </Text>
          )}
        </View>
      </Page>
    );
  }

  private renderPicture() {
    const { record, transform = 0 } = this.store.params;
    if (record.isExpiredImage) {
      return (
        <View style={styles.badge}>
          <Icon name="videoOutline" size={56} color={COLOR.COLOR_A3A3A3} />
        </View>
      );
    }
    return record.imageUrl ? (
      <CacheImage
        source={{ uri: record.imageUrl }}
        resizeMode="contain"
        style={[
          styles.picture,
          transform % 180 !== 0 && styles.square,
          { transform: [{ rotate: `${transform}deg` }] },
        ]}
      />
    ) : null;
  }
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 128,
    height: 128,
    marginVertical: 40,
    borderRadius: 64,
    backgroundColor: COLOR.COLOR_E7E9F1,
  },
  picture: { width: '100%', aspectRatio: 4 / 3 },
  // A square has room for the picture in any rotation.
  square: { aspectRatio: 1 },
  texts: { gap: 8 },
  text: { textAlign: 'center' },
});
