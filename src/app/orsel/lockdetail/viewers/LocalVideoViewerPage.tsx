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

/** Height of the player's controls, where a swipe doesn't change the slide. */
const CONTROLS_HEIGHT = 60;
const TITLE_HEIGHT = 44;
const BUTTONS_HEIGHT = 66;

/** Full-screen viewer for the videos of a lock's records. */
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
    // On small phones, `barHeight()` is too low for the title and the buttons.
    const top = Math.max(barHeight(), topInset() + TITLE_HEIGHT);
    const bottom = Math.max(barHeight(), BUTTONS_HEIGHT);
    const isVideoUnavailable =
      clip?.videoStatus === 'downloading' || clip?.videoStatus === 'failed';
    return (
      <View style={styles.screen}>
        <View style={[styles.top, { height: top }]}>
          {current && <RecordTitle record={current} />}
        </View>
        <Slides
          count={videoDatas.length}
          index={currentIndex}
          excludedBottomHeight={clip?.videoStatus === 'playing' ? CONTROLS_HEIGHT : 0}
          onIndexChange={(index) => store.showSlide(index)}
          onDragChange={(isDragging) => isDragging && store.stopPlaying()}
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
          <View style={styles.spacer} />
          {!isVideoUnavailable && (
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
  spacer: { flex: 1 },
});
