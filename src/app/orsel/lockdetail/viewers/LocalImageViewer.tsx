import { Slides } from '@components/Slides';
import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { topInset } from '@orsel/foundation/screen/ScreenUtils';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { savePicture, sharePicture } from './exportPicture';
import { RecordTitle } from './RecordTitle';
import { RotatedPicture } from './RotatedPicture';
import { RoundButton } from './RoundButton';
import { quarterTurn, snapRotation } from './snapRotation';
import { Zoomable } from './Zoomable';

/** Total space above and below a picture, for the title and the buttons. */
const MARGINS = 180;
const SWIPE_DISTANCE = 80;

/** Full-screen viewer for the pictures of a lock's records. */
export function LocalImageViewer({ navigation, params }: ScreenProps<'imageViewer'>) {
  // All callers pass these parameters. The defaults are only a safeguard.
  const { imageDatas = [], currentIndex = 0, configInfo }: Partial<typeof params> = params;
  const { width, height } = useWindowDimensions();
  const [index, setIndex] = useState(currentIndex);
  const [isZoomed, setZoomed] = useState(false);
  const close = () => navigation.goBack();

  const swipeDown = Gesture.Pan()
    .runOnJS(true)
    .enabled(!isZoomed)
    .activeOffsetY(15)
    .failOffsetX([-15, 15])
    .onEnd(({ translationY }) => translationY > SWIPE_DISTANCE && close());

  const record = imageDatas[index];
  return (
    <GestureDetector gesture={swipeDown}>
      <View style={styles.screen}>
        <Slides
          count={imageDatas.length}
          index={index}
          isSwipeDisabled={isZoomed}
          onIndexChange={setIndex}
          renderSlide={(slideIndex) => (
            <Zoomable onTap={close} onZoom={setZoomed}>
              <RotatedPicture
                url={imageDatas[slideIndex]?.imageUrl ?? ''}
                rotation={snapRotation(configInfo)}
                width={width}
                height={height - MARGINS}
              />
            </Zoomable>
          )}
        />
        {record && (
          <>
            <View style={[styles.top, { paddingTop: topInset() }]}>
              <RecordTitle record={record} />
            </View>
            <View style={styles.bottom}>
              <RoundButton icon="close" label={strings('common.backTxt')} onPress={close} />
              <Text style={styles.count}>{`${index + 1}/${imageDatas.length}`}</Text>
              <RoundButton
                icon="trayArrowDown"
                label={strings('common.saveTxt')}
                // Unlike the view, a file can only be rotated in steps of 90 degrees.
                onPress={() => savePicture(record, quarterTurn(configInfo))}
              />
              <RoundButton
                icon="shareVariantOutline"
                label={strings('lockUserListPage.shareUserTitle')}
                onPress={() => sharePicture(record, quarterTurn(configInfo))}
              />
            </View>
          </>
        )}
      </View>
    </GestureDetector>
  );
}
// Called directly, because only classes can have decorators.
setStatusBar({ barStyle: 'light-content', backgroundColor: '#000' })(LocalImageViewer);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLOR.COLOR_BLACK },
  top: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  bottom: {
    position: 'absolute',
    left: 20,
    right: 20,
    bottom: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  count: { flex: 1, fontSize: 15, lineHeight: 20, color: COLOR.COLOR_WHITE },
});
