import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ViewerRecord } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { ClipPlayer } from './ClipPlayer';
import { coverSize } from './coverSize';
import type { LocalVideoViewerPageStore } from './LocalVideoViewerPageStore';
import { RotatedPicture } from './RotatedPicture';

interface VideoSlideProps {
  store: LocalVideoViewerPageStore;
  record: ViewerRecord;
  width: number;
  height: number;
}

/** Shows a record's picture, and plays its video after a press. */
export const VideoSlide = observer(function VideoSlide(props: VideoSlideProps) {
  const { store, record, width, height } = props;
  const clip = store.clip?.record === record ? store.clip : undefined;
  if (clip?.videoStatus === 'playing') {
    return (
      <View style={styles.slide}>
        <ClipPlayer path={clip.videoLocalPath} onEnd={() => store.stopPlaying()} />
      </View>
    );
  }
  return (
    <Pressable
      role={record.videoUrl ? 'button' : undefined}
      aria-label={record.name}
      disabled={!record.videoUrl}
      onPress={() => store.startPlayVideo(record)}
      style={styles.slide}
    >
      {!!record.imageUrl && (
        <RotatedPicture
          url={record.imageUrl}
          rotation={store.rotation}
          {...coverSize(store.rotation, { width, height })}
        />
      )}
      <View style={styles.status}>
        {clip?.videoStatus === 'downloading' && (
          <ActivityIndicator size="large" color={COLOR.COLOR_WHITE} />
        )}
        {clip?.videoStatus === 'failed' && (
          <Text style={styles.failure}>{strings('localVideoViewerPage.downloadFailedTip')}</Text>
        )}
        {!clip && !!record.videoUrl && (
          <View style={styles.play}>
            <Icon name="play" size={32} color={COLOR.COLOR_WHITE} />
          </View>
        )}
      </View>
    </Pressable>
  );
});

const dark = 'rgba(0, 0, 0, 0.5)';

const styles = StyleSheet.create({
  slide: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  status: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  play: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark,
  },
  failure: {
    maxWidth: '80%',
    padding: 12,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'center',
    color: COLOR.COLOR_WHITE,
    backgroundColor: dark,
  },
});
