import { Slides } from '@components/Slides';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { bottomInset, isSmallScreen, topInset } from '@orsel/foundation/screen/ScreenUtils';
import { HEIGHT, PX2DP_H, WIDTH } from '@orsel/foundation/screen/scaling';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { LocalVideoViewerPageStore } from './LocalVideoViewerPageStore';
import { RecordTitle } from './RecordTitle';
import { RoundButton } from './RoundButton';
import { VideoSlide } from './VideoSlide';

/** Where a player has its controls. */
const CONTROLS = 60;
const TITLE = 44;
const BUTTONS = 66;

/** The videos of a lock's records, one to a page, and the pictures of those that have none. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: '#000' })
@observer
export class LocalVideoViewerPage extends BaseComponent<
  LocalVideoViewerPageStore,
  ScreenProps<'videoViewer'>
> {
  constructor(props: ScreenProps<'videoViewer'>) {
    super(props, new LocalVideoViewerPageStore(props.params));
  }

  override render() {
    const { store } = this;
    const { videoDatas, currentIndex, current, clip } = store;
    // On low phones the bars keep no more than what stands in them.
    const top = Math.max(barHeight(), topInset() + TITLE);
    const bottom = Math.max(barHeight(), BUTTONS);
    const isBusy = clip?.videoStatus === 'downloading' || clip?.videoStatus === 'failed';
    return (
      <View style={styles.screen}>
        <View style={[styles.top, { height: top }]}>
          {current && <RecordTitle record={current} />}
        </View>
        <Slides
          count={videoDatas.length}
          index={currentIndex}
          excludedBottomHeight={clip?.videoStatus === 'playing' ? CONTROLS : 0}
          onIndexChange={(index) => store.showSlide(index)}
          onDragChange={(isPulled) => isPulled && store.stopPlaying()}
          renderSlide={(index) => {
            const record = videoDatas[index];
            return (
              record && (
                <VideoSlide
                  store={store}
                  record={record}
                  width={WIDTH()}
                  height={HEIGHT() - bottomInset() - top - bottom}
                />
              )
            );
          }}
        />
        <View style={[styles.bottom, { height: bottom }]}>
          <RoundButton
            icon="close"
            label={strings('common.backTxt')}
            onPress={() => this.goBack()}
          />
          <View style={styles.space} />
          {!isBusy && (
            <>
              <RoundButton
                icon="trayArrowDown"
                label={strings('common.saveTxt')}
                onPress={() => void store.save()}
              />
              <RoundButton
                icon="shareVariantOutline"
                label={strings('lockUserListPage.shareUserTitle')}
                onPress={() => store.shareOrSaveFile('share')}
              />
            </>
          )}
        </View>
      </View>
    );
  }
}

function barHeight(): number {
  if (isSmallScreen()) {
    return PX2DP_H(50);
  }
  return PX2DP_H(isiOS() ? 100 : 90);
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  top: { justifyContent: 'flex-end' },
  bottom: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 20 },
  space: { flex: 1 },
});
